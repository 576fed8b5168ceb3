namespace QZ_UIScreens;

/// <summary>Reads the banner of an event's winners.</summary>
public static class LeaderboardData
{
    const string urlKey = "url", bgUrlKey = "bg_url", winnerKey = "winner";
    const string rightBtnTxtKey = "rbtn_txt", rightBtnUrlKey = "rbtn_url", leftBtnTxtKey = "lbtn_txt", leftBtnUrlKey = "lbtn_url";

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
}
