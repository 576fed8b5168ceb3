using Protocol;

namespace Client;

/// <summary>Makes an address out of what a link has to carry. The callback hears the success, and the address or what went wrong.</summary>
public interface IShareLinkGenerator
{
    void GetShareLink(IReadOnlyDictionary<string, string> linkParameters, Action<bool, string> callback);

    /// <summary>The parameters as one JSON object.</summary>
    void GetShareLink(string linkParameters, Action<bool, string> callback)
    {
        var texts = (Json.ReadObject(linkParameters) ?? []).Where(entry => entry.Value is string);
        GetShareLink(texts.ToDictionary(entry => entry.Key, entry => (string)entry.Value!), callback);
    }
}
