/*
 * Reads banner settings out of two loosely typed maps, one for the prize reveal and one for the
 * winners. The instance methods choose a map and pass it to UrlOf or GetBannerDisplayArgs, which
 * look values up under the key constants. Both accept a null map.
 */
namespace QZ_UIScreens;

/// <summary>Settings of the banners that announce the prizes and the winners of an event.</summary>
public sealed class LeaderboardData
{
    const string urlKey = "url", bgUrlKey = "bg_url", winnerKey = "winner";
    const string rightBtnTxtKey = "rbtn_txt", rightBtnUrlKey = "rbtn_url", leftBtnTxtKey = "lbtn_txt", leftBtnUrlKey = "lbtn_url";

    public IReadOnlyDictionary<string, object?>? PrizeRevealData { get; init; }
    public IReadOnlyDictionary<string, object?>? WinnersData { get; init; }

    /// <summary>
    /// Without a map or a "url" entry this is empty, whereas the url in the banner arguments is
    /// null then.
    /// </summary>
    public string? GetPrizeRevealUrl() => UrlOf(PrizeRevealData);
    public string? GetWinnersUrl() => UrlOf(WinnersData);
    public BannerDisplayArgs GetBannerDisplayArgsForPrizeReveal() => GetBannerDisplayArgs(PrizeRevealData);
    public BannerDisplayArgs GetBannerDisplayArgsForWinners() => GetBannerDisplayArgs(WinnersData);

    /// <summary>
    /// A missing map, a missing key or a value of another type leaves that field null, but the
    /// result itself is never null.
    /// </summary>
    public static BannerDisplayArgs GetBannerDisplayArgs(IReadOnlyDictionary<string, object?>? map) => new()
    {
        url = map?.GetValueOrDefault(urlKey) as string,
        bgUrl = map?.GetValueOrDefault(bgUrlKey) as string,
        rightBtnTxt = map?.GetValueOrDefault(rightBtnTxtKey) as string,
        rightBtnUrl = map?.GetValueOrDefault(rightBtnUrlKey) as string,
        leftBtnTxt = map?.GetValueOrDefault(leftBtnTxtKey) as string,
        leftBtnUrl = map?.GetValueOrDefault(leftBtnUrlKey) as string,
        winnerDetails = map?.GetValueOrDefault(winnerKey) as IReadOnlyDictionary<string, object?>,
    };

    /// <summary>Address in the settings: empty if there is none, null if it isn't a string.</summary>
    static string? UrlOf(IReadOnlyDictionary<string, object?>? map) => map?.TryGetValue(urlKey, out var url) == true ? url as string : "";
}
