namespace Client;

/// <summary>Which slots of a figure take a player's colour in their own way.</summary>
public sealed class PlayerSpineColorAttachments
{
    /// <summary>These keep their own; with none here a figure is tinted as a whole.</summary>
    public List<string> UncolorAttachments = [];
    public List<string> ShadowAttachments = [];
    public List<string> HighlightAttachments = [];
}
