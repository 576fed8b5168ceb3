namespace Client;

/// <summary>Creates long links, without the help of a server. The game itself uses <see cref="FirebaseShareLinkGenerator"/>.</summary>
public sealed class AppsflyerShareLinkGenerator : IShareLinkGenerator
{
    public void GetShareLink(IReadOnlyDictionary<string, string> linkParameters, Action<bool, string> callback) =>
        callback(true, FirebaseShareLinkGenerator.LongLink(linkParameters));
}
