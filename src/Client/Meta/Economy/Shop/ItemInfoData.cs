namespace Client;

/// <summary>One place of the market street.</summary>
/// <param name="Tab">The type of the tab that leads here.</param>
/// <param name="ItemId">The offer or crate that is sold; on a shelf the currency.</param>
public record ItemInfoData(StallKind Kind, string Tab, string ItemId = "");
