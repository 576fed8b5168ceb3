/*
 * Appends the known parameters to the configured base address and has the link service shorten the
 * result, whose reply or a localized error reaches the callback.
 */
namespace Client;

/// <summary>Creates links from the game's address and the parameters, and lets the server shorten them.</summary>
public sealed class FirebaseShareLinkGenerator(LinkClient links) : IShareLinkGenerator
{
    static readonly string[] sParameterOrder = [ShareLinkManager.ReferCodeKey, ShareLinkManager.ReferrerKey, ShareLinkManager.InfoKey];

    static string baseLink => GameSettingsManager.ConfigDetails.AndroidRefLinkUrl;

    public void GetShareLink(IReadOnlyDictionary<string, string> linkParameters, Action<bool, string> callback) =>
        Shorten(LongLink(linkParameters), callback).Forget();

    internal static string LongLink(IReadOnlyDictionary<string, string> linkParameters)
    {
        // The key list fixes the order, whatever the dictionary's own order, and skips absent
        // keys: refer_code=A and info=B give "refer_code=A&info=B". Other keys are dropped.
        var parameters = sParameterOrder.Where(linkParameters.ContainsKey).Select(key => $"{key}={linkParameters[key]}");
        return $"{baseLink}?{string.Join('&', parameters)}";
    }

    async Task Shorten(string address, Action<bool, string> callback)
    {
        var response = await links.Shorten(address);
        if (response is { IsSuccess: true, Response: { } link }) callback(true, link);
        else callback(false, ScriptLocalization.Format("Short link creation failed {0}", response.StatusMessage));
    }
}
