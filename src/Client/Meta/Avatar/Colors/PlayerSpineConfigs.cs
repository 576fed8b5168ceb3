namespace Client;

/// <summary>Config file with the lists of <see cref="PlayerSpineColorAttachments"/>. Lists that the file doesn't contain are null.</summary>
public sealed class PlayerSpineConfigs
{
    public const string kPath = "Objects/PlayerSpineConfigs";

    public List<string>? mUncolorAttachments, mShadowAttachments, mHighlightAttachments;
}
