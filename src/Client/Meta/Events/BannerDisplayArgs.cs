namespace QZ_UIScreens;

/// <summary>What the winners of an event are announced with.</summary>
public sealed record BannerDisplayArgs
{
    const string kName = "nm", kPicture = "url";

    public string? header, message, url, bgUrl, rightBtnTxt, rightBtnUrl, leftBtnTxt, leftBtnUrl;
    public IReadOnlyDictionary<string, object?>? winnerDetails;

    public string? GetWinnerName() => TextOf(kName);
    public string? GetWinnerDisplayPicUrl() => TextOf(kPicture);

    string? TextOf(string key) => winnerDetails?.TryGetValue(key, out var value) == true ? value as string : "";
}
