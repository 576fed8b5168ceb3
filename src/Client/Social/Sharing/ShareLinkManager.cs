using Protocol;
using Tarsel.Core;

namespace Client;

/// <summary>Encodes data into links and decodes it again.</summary>
public sealed class ShareLinkManager
{
    public const string ReferCodeKey = "refer_code", ReferrerKey = "referrer", InfoKey = "info";

    /// <summary>Key that makes the data of a link unreadable at first sight. It doesn't protect anything.</summary>
    public const string eKey = "qU0rR3ls";

    static ShareLinkManager? sInstance;

    readonly IShareLinkGenerator shareLinkGenerator;

    ShareLinkManager(IShareLinkGenerator generator) => shareLinkGenerator = generator;

    /// <summary>Sets the generator of the links. Later calls are ignored.</summary>
    public static void Init(IShareLinkGenerator shareLinkGenerator) => sInstance ??= new ShareLinkManager(shareLinkGenerator);

    public static ShareLinkManager? GetInstance() => sInstance;

    public void GetShareLink(IReadOnlyDictionary<string, object?> dataDict, IReadOnlyDictionary<string, object?>? preRegDataDict, Action<bool, string> callback)
    {
        var parameters = new Dictionary<string, string> { [ReferCodeKey] = Util.EncodeDeeplink(eKey, Json.Write(dataDict)) };
        if (preRegDataDict != null) parameters[ReferrerKey] = Util.EncodeDeeplink(eKey, Json.Write(preRegDataDict));
        shareLinkGenerator.GetShareLink(parameters, callback);
    }

    /// <summary>Encodes data for the parameter "action" of a link. Returns an empty string for null.</summary>
    public static string GetCreatorCodeAction(VLDeeplinkData? deeplinkData) =>
        deeplinkData is null ? "" : Util.EncodeDeeplink(eKey, VLDeeplinkData.ToJSONString(deeplinkData));

    /// <inheritdoc cref="Util.DecodeDeeplink"/>
    public static string DecodeDeeplink(string key, string encodedString) => Util.DecodeDeeplink(key, encodedString);
}
