namespace Client;

/// <summary>The background of a Pool Party screen, in the colour of a squad.</summary>
public sealed class DPGUIBackgroundHandler : Component
{
    [Field] List<Image> m_backgroundImages = [];

    public void InitializeBackground(Color color)
    {
        foreach (var image in m_backgroundImages) image.Color = color;
    }

    /// <summary>Uses the colour of the player's squad. Spectators keep the default colour.</summary>
    public void UseMySquadColor()
    {
        if (DPGUIColorInfoHandler.GetTeamUIInfoFor(PartyRoom.MySquadId) is { } mine) InitializeBackground(mine.TeamColor);
    }
}
