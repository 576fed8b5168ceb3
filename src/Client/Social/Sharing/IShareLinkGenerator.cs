using Protocol;

namespace Client;

/// <summary>Creates links from their parameters. The callbacks receive true and the link, or false and an error message.</summary>
public interface IShareLinkGenerator
{
    void GetShareLink(IReadOnlyDictionary<string, string> linkParameters, Action<bool, string> callback);

    /// <summary>Creates a link from parameters that are given as a JSON object.</summary>
    void GetShareLink(string linkParameters, Action<bool, string> callback)
    {
        var texts = (Json.ReadObject(linkParameters) ?? []).Where(entry => entry.Value is string);
        GetShareLink(texts.ToDictionary(entry => entry.Key, entry => (string)entry.Value!), callback);
    }
}
