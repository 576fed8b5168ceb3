namespace Client;

/// <summary>A row of items in a sorted list. Only the first row of a group has a header.</summary>
public sealed record FilterTypeRowData(List<GridItem> ItemDetail, string HeaderType, string Rarity);
