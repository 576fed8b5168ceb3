namespace Client;

/// <summary>Makes an address out of what a link has to carry. The callback hears the success, and the address or what went wrong.</summary>
public interface IShareLinkGenerator
{
    void GetShareLink(IReadOnlyDictionary<string, string> linkParameters, Action<bool, string> callback);
}
