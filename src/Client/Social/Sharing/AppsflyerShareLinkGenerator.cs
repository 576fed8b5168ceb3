namespace Client;

/// <summary>Leaves the address as long as its parameters make it: no server has to be asked for such a link.</summary>
public sealed class AppsflyerShareLinkGenerator : IShareLinkGenerator
{
    public void GetShareLink(IReadOnlyDictionary<string, string> linkParameters, Action<bool, string> callback) =>
        callback(true, FirebaseShareLinkGenerator.LongLink(linkParameters));
}
