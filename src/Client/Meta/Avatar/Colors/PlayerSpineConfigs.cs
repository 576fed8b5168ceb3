namespace Client;

/// <summary>Config file for colouring figures. If a list is missing in the file, it stays as it is in <see cref="PlayerSpineColorAttachments"/>.</summary>
public sealed class PlayerSpineConfigs
{
    public const string kPath = "Objects/PlayerSpineConfigs";

    public List<string>? mUncolorAttachments, mShadowAttachments, mHighlightAttachments;
}
