namespace Client;

/// <summary>Puts the parameters behind the game's own address and lets the server shorten it.</summary>
public sealed class FirebaseShareLinkGenerator(LinkClient links) : IShareLinkGenerator
{
    static readonly string[] sOrder = [ShareLinkManager.ReferCodeKey, ShareLinkManager.ReferrerKey, ShareLinkManager.InfoKey];

    public void GetShareLink(IReadOnlyDictionary<string, string> linkParameters, Action<bool, string> callback) => Make(linkParameters, callback).Forget();

    async Task Make(IReadOnlyDictionary<string, string> parameters, Action<bool, string> callback)
    {
        var pairs = sOrder.Where(parameters.ContainsKey).Select(key => $"{key}={parameters[key]}");
        var response = await links.Keep($"{GameSettingsManager.ConfigDetails.AndroidRefLinkUrl}?{string.Join('&', pairs)}");
        if (response is { IsSuccess: true, Response: { } link }) callback(true, link);
        else callback(false, ScriptLocalization.Format("Short link creation failed {0}", response.StatusMessage));
    }
}
