namespace Client;

/// <summary>The walls of a party's screen, in the colour of a squad.</summary>
public sealed class DPGUIBackgroundHandler : Component
{
    [Field] List<Image> m_backgroundImages = [];

    public void InitializeBackground(Color color)
    {
        foreach (var image in m_backgroundImages) image.Color = color;
    }

    /// <summary>In mine; who watches has none, and leaves them as they are.</summary>
    public void WearMine()
    {
        if (DPGUIColorInfoHandler.GetTeamUIInfoFor(PartyRoom.MySquadId) is { } mine) InitializeBackground(mine.TeamColor);
    }
}
