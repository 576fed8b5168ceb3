using Protocol;

namespace Client;

/// <summary>Puts all parameters into a single one, as some campaigns ask for it.</summary>
public sealed class SingularShareLinkGenerator : IShareLinkGenerator
{
    /// <summary>Holds the others as a JSON object.</summary>
    public const string kAllKey = "_p";

    const string kBaseLink = $"{QZ.QZConstants.CustomScheme}://play";

    public void GetShareLink(IReadOnlyDictionary<string, string> linkParameters, Action<bool, string> callback) =>
        GetShareLink(Json.Write(linkParameters), callback);

    public void GetShareLink(string linkParameters, Action<bool, string> callback) =>
        callback(true, $"{kBaseLink}?{kAllKey}={Uri.EscapeDataString(linkParameters)}");
}
