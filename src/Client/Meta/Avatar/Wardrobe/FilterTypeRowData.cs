namespace Client;

/// <summary>A row of a sorted list. Only the first row of a group names it.</summary>
public sealed record FilterTypeRowData(List<GridItem> ItemDetail, string HeaderType, string Rarity);
