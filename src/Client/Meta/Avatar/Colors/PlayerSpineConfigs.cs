namespace Client;

/// <summary>Config file for colouring figures. A list that it leaves out keeps the value of <see cref="PlayerSpineColorAttachments"/>.</summary>
public sealed class PlayerSpineConfigs
{
    public const string kPath = "Objects/PlayerSpineConfigs";

    public List<string>? mUncolorAttachments, mShadowAttachments, mHighlightAttachments;
}
