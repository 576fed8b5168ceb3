using Client;

namespace Quorrels.UI.Screens;

/// <summary>What an offer popup is to show, and from where it was opened.</summary>
/// <param name="ItemId">A crate or an offer.</param>
public sealed record OfferPopupArgs(string ItemId, string Rarity)
{
    public OfferPopupArgs() : this("", "") { }

    /// <summary>The best crate is bought for one hero above all.</summary>
    public static OfferPopupArgs Of(CrateData crate) =>
        new(crate.Id, crate.Rarity) { HeroId = crate.Rarity == Client.Rarity.Legendary ? GameSettingsManager.ConfigDetails.LegendaryCrateHeroId : "" };

    /// <summary>Whom a crate is bought for: it tells how likely he is in it.</summary>
    public string HeroId { get; init; } = "";
    public bool IsRecommended { get; init; }
    public string Location { get; init; } = "";
    public string Action { get; init; } = "";
    public string Type { get; init; } = "Offer_Popup";
}
