/*
 * Reads and maintains the help articles through one REST service. Readers ask by key and language,
 * signed in or not; editors work with the key alone, and with numeric ids for single contents.
 */
import { Injectable } from '@angular/core';
import { ServiceNames } from '@app/model';
import { BaseService } from '../http/base-service';

const { Article } = ServiceNames;

export interface HelpArticle {
  Title: string;
  /** Markdown. */
  Content: string;
}

@Injectable({ providedIn: 'root' })
export class ArticleService extends BaseService {
  readonly GetArticle = (key: string, language: string) =>
    this.Get<HelpArticle>(Article, [key, language]);
  /** Before signing in. */
  readonly GetPublicArticle = (key: string, language: string) =>
    this.Get<HelpArticle>(Article, ['public', key, language]);

  /**
   * Without a language in the path, unlike GetArticle.
   */
  readonly GetArticleForEdition = (key: string) => this.Get(Article, [key]);
  readonly GetArticles = () => this.Get(Article);
  readonly GetArticleTypes = () => this.Get(Article, ['types']);
  readonly UpdateArticle = (key: string, article: object) => this.Put(Article, [key], article);
  /**
   * A new article starts unpublished, and the body carries neither title nor content.
   */
  readonly CreateArticle = (Key: string, ArticleTypeId: number) =>
    this.Post(Article, null, { Key, ArticleTypeId, IsPublished: false });
  readonly DeleteArticle = (key: string) => this.Delete(Article, [key]);
  /**
   * Takes the id of a content, whereas DeleteArticle takes the key of an article.
   */
  readonly DeleteContent = (id: number) => this.Delete(Article, ['content', id]);
}
