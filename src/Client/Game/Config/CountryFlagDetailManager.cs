using System.Text.Json.Serialization;

namespace Client;

/// <summary>The countries, their flags and the one that the player chose.</summary>
public sealed class CountryFlagDetailManager
{
    public const string JSONFileName = "jsons/zor_country_flags", RootKey = "country_flag";

    const string kSelectedCountry = "crnt_cnty";
    const string kFlagIconAtlasPath = "flags", kFlagIcon = "flag_";

    static readonly Dictionary<string, Sprite> mFlagIcons = [];
    static CountryFlagDetailManager? sInstance;

    [JsonPropertyName(RootKey)] public List<CountryFlagItem> CountryFlagDetails { get; set; } = [];

    public static string CurrentSelectedCountry
    {
        get => LocalStorage.Instance.GetStringOrDefault(kSelectedCountry);
        set => LocalStorage.Instance.SetString(kSelectedCountry, value);
    }

    public static CountryFlagDetailManager GetInstance()
    {
        if (sInstance is null)
            Load();
        return sInstance!;
    }

    public static void Load() => sInstance = ConfigFile.Read<CountryFlagDetailManager>(JSONFileName);

    /// <summary>All flags that come with the game, at once.</summary>
    public static void LoadAllSpritesFromAtlas()
    {
        if (mFlagIcons.Count > 0)
            return;
        foreach (var icon in Content.GetAll<Sprite>(kFlagIconAtlasPath).Where(icon => icon.Name.StartsWith(kFlagIcon, StringComparison.Ordinal)))
            mFlagIcons[icon.Name[kFlagIcon.Length..]] = icon;
    }

    public List<CountryFlagItem> GetAvaiableCountryFlags() => [.. CountryFlagDetails.OrderBy(country => country.CountryName, StringComparer.CurrentCulture)];
    public CountryFlagItem? GetCurrentSelectedCountry() => CountryFlagDetails.Find(country => country.CountryCode == CurrentSelectedCountry);

    /// <summary>The callback gets nothing if there is no such flag. One that does not come with the game is fetched once.</summary>
    public void GetFlagIconFor(string iconName, Action<Sprite?>? callback)
    {
        if ((mFlagIcons.GetValueOrDefault(iconName) ?? Content.Get<Sprite>(kFlagIcon + iconName)) is { } known)
        {
            callback?.Invoke(known);
            return;
        }
        var file = $"{iconName}.png";
        FileDownloader.DownloadFile(file, GameSettingsManager.ConfigDetails.AddressOnContentHost($"CountryFlags/{file}"), FileType.Image, (_, _, content) =>
        {
            if (content is Texture picture)
                mFlagIcons[iconName] = new Sprite(picture);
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
