/*
 * Holds the file name and short keys of the catalogue as constants, which the JsonPropertyName
 * attributes of GameElement, GameElementCurrency and GameElementManager need. The strings must
 * match the keys in the file, or the properties aren't filled from it.
 */
namespace Client;

/// <summary>Keys in the JSON file of the item catalogue.</summary>
public static class GameElementJsonFields
{
    public const string JSONFileName = "jsons/gameelements";
    public const string RootKey = "gameelements";

    public const string Id = "id";
    public const string Type = "tp";
    public const string Description = "ds";
    public const string Image = "img";
    public const string Value = "va";
    public const string Currencies = "co";
    public const string Tags = "tg";
    public const string Version = "ver";
    /// <summary>
    /// Counted from 1: GameElement maps tier 3 to 2.99, and a tier outside its price list to 0.
    /// </summary>
    public const string PriceTier = "tier";
    public const string Quantity = "qty";
    public const string TokenCurrencies = "uc";
    public const string VersionString = "sver";
    public const string IsConsumable = "ic";
    public const string Rarity = "rty";
    public const string ApplicableTo = "at";
    public const string UnlockConditions = "ul_cnd";
    public const string ShowConditions = "shw_cnd";

    /// <summary>Keys of a price.</summary>
    public static class CurrencyFields
    {
        public const string CurrencyType = "c";
        public const string CurrencyValue = "v";
        public const string CurrencyString = "s";
    }
}
