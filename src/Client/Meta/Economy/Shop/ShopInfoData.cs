namespace Client;

/// <summary>One place of the market street.</summary>
/// <param name="Tab">The type of the tab that leads here.</param>
/// <param name="ItemId">The offer or crate that is sold; on a shelf the currency.</param>
public sealed record ShopInfoData(StallKind Kind, string Tab, string ItemId = "")
{
    public List<StoreTileDetail> ItemList { get; init; } = [];
}

/// <summary>Each kind of goods has its own building.</summary>
public enum StallKind { PassBooth, WideStall, Stall, Cart, CrateStand, Shelf, Creator }
