using Client;

namespace Quorrels.UI.Screens;

/// <summary>What an <see cref="OfferPopup"/> shows, and from where it was opened.</summary>
/// <param name="ItemId">Id of a crate or an offer.</param>
public sealed record OfferPopupArgs(string ItemId, string Rarity)
{
    // Sample data creates the record without arguments and then sets its properties.
    public OfferPopupArgs() : this("", "") { }

    /// <summary>Arguments for a crate. For a legendary crate they include the hero whom it promotes.</summary>
    public static OfferPopupArgs Of(CrateData crate)
    {
        bool isLegendary = crate.Rarity == Client.Rarity.Legendary;
        string heroId = isLegendary ? GameSettingsManager.ConfigDetails.LegendaryCrateHeroId : "";
        return new(crate.Id, crate.Rarity) { HeroId = heroId };
    }

    /// <summary>Id of a hero whose cards the popup shows as likely contents of the crate; empty for none.</summary>
    public string HeroId { get; init; } = "";
    public bool IsRecommended { get; init; }

    // The other values are only sent to analytics.
    public string Location { get; init; } = "";
    public string Action { get; init; } = "";
    public string Type { get; init; } = "Offer_Popup";
}
