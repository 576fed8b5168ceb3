namespace Client;

/// <summary>What the artists say about dyeing figures; a list that they leave out changes nothing.</summary>
public sealed class PlayerSpineConfigs
{
    public const string kPath = "Objects/PlayerSpineConfigs";

    public List<string>? mUncolorAttachments, mShadowAttachments, mHighlightAttachments;
}
