namespace Client;

/// <summary>Label on an item of the store.</summary>
public enum ItemTagType { None, New, Sale }
