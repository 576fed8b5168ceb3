using System.Text.Json.Serialization;

namespace Client;

/// <summary>The countries, their flags and the one that the player chose.</summary>
public sealed class CountryFlagDetailManager
{
    const string kSelectedCountry = "crnt_cnty";

    static CountryFlagDetailManager? sInstance;

    [JsonPropertyName("country_flag")] public List<CountryFlagItem> CountryFlagDetails { get; set; } = [];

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

    public static void Load() => sInstance = ConfigFile.Read<CountryFlagDetailManager>("jsons/zor_country_flags");

    public List<CountryFlagItem> GetAvaiableCountryFlags() => [.. CountryFlagDetails.OrderBy(country => country.CountryName, StringComparer.CurrentCulture)];
    public CountryFlagItem? GetCurrentSelectedCountry() => CountryFlagDetails.Find(country => country.CountryCode == CurrentSelectedCountry);

    /// <summary>The callback gets nothing if there is no such flag.</summary>
    public void GetFlagIconFor(string iconName, Action<Sprite?>? callback) => callback?.Invoke(Content.Get<Sprite>($"flag_{iconName}"));

    public void GetFlagIconForCurrentSelectedCountry(Action<Sprite?>? callback)
    {
        if (GetCurrentSelectedCountry() is { } country)
            GetFlagIconFor(country.CountryCode, callback);
        else
            callback?.Invoke(null);
    }
}
