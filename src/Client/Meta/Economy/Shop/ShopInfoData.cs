namespace Client;

/// <summary>A shelf of the market street, with the packs on it.</summary>
public sealed record ShopInfoData(string Tab, string ItemId, List<StoreTileDetail> ItemList) : ItemInfoData(StallKind.Shelf, Tab, ItemId);

/// <summary>Each kind of goods has its own building.</summary>
public enum StallKind { PassBooth, WideStall, Stall, Cart, CrateStand, Shelf, Creator }
