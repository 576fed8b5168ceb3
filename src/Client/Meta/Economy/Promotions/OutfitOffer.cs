namespace Client;

/// <summary>Outfits that a popup offers, on figures in the player's colour.</summary>
public sealed record OutfitOffer(List<StoreItem> Items, ColorInfo? Colour, GamePopupArgs Buttons);
