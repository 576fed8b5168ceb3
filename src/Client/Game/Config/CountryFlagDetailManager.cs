/*
 * Provides the list of countries, the player's choice among them and their flag images. The list
 * is read from a JSON file on the first call of GetInstance, and the choice is kept in local
 * storage as a country code. A flag is sought in a shared cache, then in the game's content, and
 * finally downloaded, so callers receive it through a callback that may run at once or later.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>The countries with their flags, and the player's country.</summary>
public sealed class CountryFlagDetailManager
{
    public const string JSONFileName = "jsons/zor_country_flags", RootKey = "country_flag";

    const string kSelectedCountry = "crnt_cnty";
    const string kFlagIconAtlasPath = "flags", kFlagIconPrefix = "flag_";

    /// <summary>
    /// Keyed by the name without its prefix. It is static, so flags already loaded survive a reload
    /// of the list.
    /// </summary>
    static readonly Dictionary<string, Sprite> mFlagIcons = [];
    static CountryFlagDetailManager? sInstance;

    [JsonPropertyName(RootKey)] public List<CountryFlagItem> CountryFlagDetails { get; set; } = [];

    /// <summary>
    /// Holds a country code, which GetCurrentSelectedCountry looks up in the list.
    /// </summary>
    public static string CurrentSelectedCountry
    {
        get => LocalStorage.Instance.GetStringOrDefault(kSelectedCountry);
        set => LocalStorage.Instance.SetString(kSelectedCountry, value);
    }

    public static CountryFlagDetailManager GetInstance()
    {
        if (sInstance is null)
            Load();
        // Not null after Load, because ConfigFile.Read returns an empty object if no file can be
        // read.
        return sInstance!;
    }

    /// <summary>
    /// Replaces the shared instance; code that kept the former one goes on seeing the old list.
    /// </summary>
    public static void Load() => sInstance = ConfigFile.Read<CountryFlagDetailManager>(JSONFileName);

    /// <summary>Loads the flags that come with the game, unless a flag has been loaded before. Not in use.</summary>
    public static void LoadAllSpritesFromAtlas()
    {
        if (mFlagIcons.Count > 0)
            return;
        // Cuts off the prefix for the key: an icon named "flag_de" is stored under "de".
        foreach (var icon in Content.GetAll<Sprite>(kFlagIconAtlasPath).Where(icon => icon.Name.StartsWith(kFlagIconPrefix, StringComparison.Ordinal)))
            mFlagIcons[icon.Name[kFlagIconPrefix.Length..]] = icon;
    }

    /// <summary>
    /// Returns a new list sorted by name under the rules of the current culture; the loaded list
    /// keeps its order.
    /// </summary>
    public List<CountryFlagItem> GetAvaiableCountryFlags() => [.. CountryFlagDetails.OrderBy(country => country.CountryName, StringComparer.CurrentCulture)];
    /// <summary>
    /// Null if no country was chosen or the stored code isn't in the list.
    /// </summary>
    public CountryFlagItem? GetCurrentSelectedCountry() => CountryFlagDetails.Find(country => country.CountryCode == CurrentSelectedCountry);

    /// <summary>Passes the flag of a country to the callback, or null if there is none. A flag that doesn't come with the game is downloaded.</summary>
    public void GetFlagIconFor(string iconName, Action<Sprite?>? callback)
    {
        // The cache takes the bare name, the game's content the prefixed one: "de" is sought there
        // as "flag_de".
        var known = mFlagIcons.GetValueOrDefault(iconName) ?? Content.Get<Sprite>(kFlagIconPrefix + iconName);
        if (known != null)
        {
            // Here the callback runs before this method returns, so callers must be ready for it
            // at once.
            callback?.Invoke(known);
            return;
        }
        var file = $"{iconName}.png";
        FileDownloader.DownloadFile(file, GameSettingsManager.ConfigDetails.AddressOnContentHost($"CountryFlags/{file}"), FileType.Image, (_, _, content) =>
        {
            // Only an image that arrived is cached. After a failed download the next request tries
            // again.
            if (content is Texture texture)
                mFlagIcons[iconName] = new Sprite(texture);
            // Reads from the cache, so a failed download gives null unless the flag has got there
            // in the meantime.
            callback?.Invoke(mFlagIcons.GetValueOrDefault(iconName));
        });
    }

    public void GetFlagIconForCurrentSelectedCountry(Action<Sprite?>? callback)
    {
        if (GetCurrentSelectedCountry() is { } country)
            GetFlagIconFor(country.CountryCode, callback);
        else
            callback?.Invoke(null);
    }
}
