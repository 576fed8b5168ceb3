using System.Globalization;
using System.Text.Json.Serialization;

namespace Client;

/// <summary>Texts and images for one kind of invitation.</summary>
public sealed class InviteSetting
{
    [JsonPropertyName("type")] public int Type { get; set; }
    [JsonPropertyName("scr")] public string Screen { get; set; } = "";
    [JsonPropertyName("subject")] public string Subject { get; set; } = "";
    [JsonPropertyName("msgformat")] public string Message { get; set; } = "";
    [JsonPropertyName("action")] public string Action { get; set; } = "";
    [JsonPropertyName("imgurl")] public string ImageUrl { get; set; } = "";
    [JsonPropertyName("opn")] public List<string>? ImageUrlOptions { get; set; }
    [JsonPropertyName("info_msgformat")] public string InfoMsgFormat { get; set; } = "";
    [JsonPropertyName("soc_url")] public Dictionary<string, object?>? SocialUrlDict { get; set; }

    /// <summary>Text of the invitation, in which {0} is the link.</summary>
    [JsonIgnore] public string MessageFormat => WithLineBreaks(Message);

    /// <summary>Another text for the invitation, in which {0} is the link. Not in use.</summary>
    [JsonIgnore] public string MoreInfoMessageFormat => WithLineBreaks(InfoMsgFormat);

    public string GetImageUrlForSharing() => ImageUrlOptions is { Count: > 0 } options ? options[App.Random.Next(options.Count)] : ImageUrl;

    /// <summary>Address of the game's page for this way of sharing; null if there is none.</summary>
    public string? PageOf(SocialMediaShareSource source) =>
        SocialUrlDict?.GetValueOrDefault(((int)source).ToString(CultureInfo.InvariantCulture)) as string;

    /// <summary>Shares the game's page. Returns false if there is none for this way of sharing.</summary>
    public bool SharePage(SocialMediaShareSource source)
    {
        if (PageOf(source) is not { Length: > 0 } page) return false;
        var message = string.Format(CultureInfo.InvariantCulture, MessageFormat, page);
        VLShareUtility.Share(VLShareUtility.GetSocialMediaShareType(source), source, Subject, message, GetImageUrlForSharing(), callback: null);
        return true;
    }

    static string WithLineBreaks(string text) => text.Replace("\\n", "\n", StringComparison.Ordinal);
}
