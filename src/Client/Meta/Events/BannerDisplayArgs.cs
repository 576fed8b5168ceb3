namespace QZ_UIScreens;

/// <summary>Texts, images and buttons of the banner that announces the prizes or the winner of an event.</summary>
public sealed record BannerDisplayArgs
{
    const string kNameKey = "nm", kImageKey = "url";

    public string? header, message, url, bgUrl, rightBtnTxt, rightBtnUrl, leftBtnTxt, leftBtnUrl;
    public IReadOnlyDictionary<string, object?>? winnerDetails;

    public string? GetWinnerName() => TextOf(kNameKey);
    public string? GetWinnerDisplayPicUrl() => TextOf(kImageKey);

    string? TextOf(string key) => winnerDetails?.TryGetValue(key, out var value) == true ? value as string : "";
}
