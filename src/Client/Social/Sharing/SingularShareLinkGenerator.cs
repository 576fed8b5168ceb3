using Protocol;

namespace Client;

/// <summary>
/// Creates links with a single parameter that contains all others. The game can follow such links, but creates its own with
/// <see cref="FirebaseShareLinkGenerator"/>.
/// </summary>
public sealed class SingularShareLinkGenerator : IShareLinkGenerator
{
    /// <summary>Name of the parameter that contains the others as a JSON object.</summary>
    public const string kAllKey = "_p";

    const string kBaseLink = $"{QZ.QZConstants.CustomScheme}://play";

    public void GetShareLink(IReadOnlyDictionary<string, string> linkParameters, Action<bool, string> callback) =>
        GetShareLink(Json.Write(linkParameters), callback);

    public void GetShareLink(string linkParameters, Action<bool, string> callback) =>
        callback(true, $"{kBaseLink}?{kAllKey}={Uri.EscapeDataString(linkParameters)}");
}
