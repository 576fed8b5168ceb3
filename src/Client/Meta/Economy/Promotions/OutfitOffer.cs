namespace Client;

/// <summary>Things to wear that a popup holds out to the player, on figures of his colour.</summary>
public sealed record OutfitOffer(List<StoreItem> Items, ColorInfo? Colour, GamePopupArgs Buttons);
