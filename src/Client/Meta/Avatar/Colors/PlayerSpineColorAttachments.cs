namespace Client;

/// <summary>Slots of a figure that don't simply take the player's colour.</summary>
public sealed class PlayerSpineColorAttachments
{
    /// <summary>Slots that keep their own colour. If there are none, the whole figure is tinted.</summary>
    public List<string> UncolorAttachments = [];
    public List<string> ShadowAttachments = [];
    public List<string> HighlightAttachments = [];
}
