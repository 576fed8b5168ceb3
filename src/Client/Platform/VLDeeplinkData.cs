/*
 * Converts a deeplink between an object and three forms: JSON text, a dictionary of objects, and
 * the all-text dictionary of a push message. Both readers of text parse their input and pass it to
 * FromDictionary, which holds the rules for missing and mistyped values; FromJSONString then
 * replaces some members by rules of its own. The writers differ too: ToJSONString passes on all
 * link members, while ToDictionary leaves out the refer code and sometimes the sender. A new link
 * member therefore has to be added to FromDictionary and to both writers.
 */
using System.Globalization;
using Protocol;

namespace Tarsel.Core;

/// <summary>A link to a place in the game, with additional data.</summary>
public sealed class VLDeeplinkData
{
    /// <summary>
    /// For a missing key this is null after FromJSONString but empty after FromDictionary, so test
    /// for both.
    /// </summary>
    public string? View { get; set; }
    public string? DeeplinkType { get; set; }
    public string? Category { get; set; }
    public string? Item { get; set; }
    public Dictionary<string, object?>? AdditionalData { get; set; }
    public Dictionary<string, object?>? RequestData { get; set; }
    public string? Room { get; set; }
    public string? Url { get; set; }
    public string? SenderReferCode { get; set; }
    public Dictionary<string, object?>? SenderAvatar { get; set; }
    public string? SenderId { get; set; }
    public string? SenderName { get; set; }
    /// <summary>
    /// 0 if the link has no purpose, or one that isn't a whole number in the range of an int.
    /// </summary>
    public int InvitePurpose { get; set; }

    // Set by the client for its own use. These members are never part of the link's text.

    public bool isAppInForeground { get; set; }
    public bool isNewProfile { get; set; }
    public bool isViaPNS { get; set; }
    public bool isDailyLoginCustmizationLink { get; set; }
    public Action? Callback { get; set; }

    /// <summary>Reads a link. Returns an empty one if the text isn't valid.</summary>
    public static VLDeeplinkData FromJSONString(string json)
    {
        var members = Json.ReadObject(json) ?? [];
        var link = FromDictionary(members);
        // FromDictionary doesn't read the refer code, so it stays null in links that come from the
        // other two readers.
        link.SenderReferCode = members.GetValueOrDefault(DeeplinkConstants.ReferCodeKey) as string;
        // FromDictionary reads these as empty texts if they are missing, but here they are null.
        link.View = members.GetValueOrDefault(DeeplinkConstants.ViewNameKey) as string;
        link.Category = members.GetValueOrDefault(DeeplinkConstants.CategoryKey) as string;
        link.Item = members.GetValueOrDefault(DeeplinkConstants.AdditionalParamKey) as string;
        link.Room = members.GetValueOrDefault(DeeplinkConstants.RoomKey) as string;
        return link;
    }

    public static string ToJSONString(VLDeeplinkData link) => Json.Write(new Dictionary<string, object?>
    {
        [DeeplinkConstants.ViewNameKey] = link.View,
        [DeeplinkConstants.DeeplinkTypeKey] = link.DeeplinkType,
        [DeeplinkConstants.CategoryKey] = link.Category,
        [DeeplinkConstants.AdditionalParamKey] = link.Item,
        [DeeplinkConstants.AdditionalDataKey] = link.AdditionalData,
        [DeeplinkConstants.RequestKey] = link.RequestData,
        [DeeplinkConstants.RoomKey] = link.Room,
        [DeeplinkConstants.UrlKey] = link.Url,
        [DeeplinkConstants.ReferCodeKey] = link.SenderReferCode,
        [DeeplinkConstants.SenderAvatarKey] = link.SenderAvatar,
        [DeeplinkConstants.SenderIdParamKey] = link.SenderId,
        [DeeplinkConstants.SenderNameParamKey] = link.SenderName,
        [DeeplinkConstants.InvitePurpose] = link.InvitePurpose,
    });

    /// <summary>Reads the link in a push message, whose values are all texts. Nested objects are JSON.</summary>
    public static VLDeeplinkData FromStringDictionary(IReadOnlyDictionary<string, string> data)
    {
        var values = new Dictionary<string, object?>();
        foreach (var (key, text) in data)
        {
            // Map accepts only dictionaries, so these three values must be parsed here; left as
            // texts they would become null. The keys have to match those that FromDictionary reads
            // with Map.
            bool isObject = key is DeeplinkConstants.AdditionalDataKey or DeeplinkConstants.RequestKey or DeeplinkConstants.SenderAvatarKey;
            values[key] = isObject ? Json.ReadObject(text) : text;
        }
        return FromDictionary(values);
    }

    public static VLDeeplinkData FromDictionary(IReadOnlyDictionary<string, object?>? data)
    {
        data ??= new Dictionary<string, object?>();
        // The purpose may be a number or, in a push message, a text, so both are read as text: 2
        // and "2" give 2, while a missing value, "abc" or 2.5 gives 0.
        var purposeText = Convert.ToString(data.GetValueOrDefault(DeeplinkConstants.InvitePurpose), CultureInfo.InvariantCulture);
        int purpose = int.TryParse(purposeText, NumberStyles.Integer, CultureInfo.InvariantCulture, out int number) ? number : 0;
        return new VLDeeplinkData
        {
            View = TextOrEmpty(DeeplinkConstants.ViewNameKey),
            Category = TextOrEmpty(DeeplinkConstants.CategoryKey),
            Item = TextOrEmpty(DeeplinkConstants.AdditionalParamKey),
            Room = TextOrEmpty(DeeplinkConstants.RoomKey),
            DeeplinkType = Text(DeeplinkConstants.DeeplinkTypeKey),
            Url = Text(DeeplinkConstants.UrlKey),
            SenderId = Text(DeeplinkConstants.SenderIdParamKey),
            SenderName = Text(DeeplinkConstants.SenderNameParamKey),
            AdditionalData = Map(DeeplinkConstants.AdditionalDataKey),
            RequestData = Map(DeeplinkConstants.RequestKey),
            SenderAvatar = Map(DeeplinkConstants.SenderAvatarKey),
            InvitePurpose = purpose,
        };

        // A value of another type, such as a number, becomes null and isn't converted.
        string? Text(string key) => data.GetValueOrDefault(key) as string;
        // Empty only if the key is missing. A null in the data stays null.
        string? TextOrEmpty(string key) => data.ContainsKey(key) ? Text(key) : "";
        // Returns the dictionary from the data itself, not a copy, so later changes to it show in
        // the link too.
        Dictionary<string, object?>? Map(string key) => data.GetValueOrDefault(key) as Dictionary<string, object?>;
    }

    /// <summary>
    /// The result has no refer code, so a link that goes through here and back through
    /// FromDictionary loses it. A null link gives an empty dictionary.
    /// </summary>
    public static Dictionary<string, object?> ToDictionary(VLDeeplinkData? link)
    {
        if (link is null)
            return [];
        var data = new Dictionary<string, object?>
        {
            [DeeplinkConstants.ViewNameKey] = link.View,
            [DeeplinkConstants.CategoryKey] = link.Category,
            [DeeplinkConstants.AdditionalDataKey] = link.AdditionalData,
            [DeeplinkConstants.AdditionalParamKey] = link.Item,
            [DeeplinkConstants.DeeplinkTypeKey] = link.DeeplinkType,
            [DeeplinkConstants.RequestKey] = link.RequestData,
            [DeeplinkConstants.RoomKey] = link.Room,
            [DeeplinkConstants.UrlKey] = link.Url,
            [DeeplinkConstants.InvitePurpose] = link.InvitePurpose,
        };
        // Avatar and name are written only along with an id: a link with a SenderName but no
        // SenderId loses the name here.
        if (!string.IsNullOrEmpty(link.SenderId))
        {
            data[DeeplinkConstants.SenderIdParamKey] = link.SenderId;
            data[DeeplinkConstants.SenderAvatarKey] = link.SenderAvatar;
            data[DeeplinkConstants.SenderNameParamKey] = link.SenderName;
        }
        return data;
    }
}
