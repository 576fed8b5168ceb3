namespace Client;

/// <summary>One stall of the shop.</summary>
/// <param name="Tab">Type of the tab that leads to the stall.</param>
/// <param name="ItemId">Id of the offer or crate for sale; for a shelf, the currency; empty for the creator's stall.</param>
public record ItemInfoData(StallKind Kind, string Tab, string ItemId = "");
