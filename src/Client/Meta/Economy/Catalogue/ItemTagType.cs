namespace Client;

/// <summary>The flag on an entry of the store.</summary>
public enum ItemTagType { None, New, Sale }
