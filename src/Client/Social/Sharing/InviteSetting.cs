using System.Globalization;
using System.Text.Json.Serialization;

namespace Client;

/// <summary>Words and pictures of one kind of invitation.</summary>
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

    /// <summary>{0} is the link.</summary>
    [JsonIgnore] public string MessageFormat => WithLines(Message);

    /// <summary>For who wants to know more first; {0} is the link.</summary>
    [JsonIgnore] public string MoreInfoMessageFormat => WithLines(InfoMsgFormat);

    public string GetImageUrlForSharing() => ImageUrlOptions is { Count: > 0 } options ? options[App.Random.Next(options.Count)] : ImageUrl;

    /// <summary>The game's page for that road.</summary>
    public string? PageOf(SocialMediaShareSource source) =>
        SocialUrlDict?.GetValueOrDefault(((int)source).ToString(CultureInfo.InvariantCulture)) as string;

    /// <summary>False if the game has no page for that road.</summary>
    public bool SharePage(SocialMediaShareSource source)
    {
        if (PageOf(source) is not { Length: > 0 } page) return false;
        var message = string.Format(CultureInfo.InvariantCulture, MessageFormat, page);
        VLShareUtility.Share(VLShareUtility.GetSocialMediaShareType(source), source, Subject, message, GetImageUrlForSharing(), null);
        return true;
    }

    static string WithLines(string text) => text.Replace("\\n", "\n", StringComparison.Ordinal);
}
