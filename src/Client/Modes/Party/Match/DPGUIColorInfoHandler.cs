namespace Client;

/// <summary>How the squads and the games of a party look and what they are called.</summary>
public sealed class DPGUIColorInfoHandler
{
    public List<DPGTeamInfo> m_teamColorInfo = [];
    public List<GameInfo> m_gameInfo = [];
    public List<Sprite> m_positionIcons = [];

    /// <summary>For twice the points, and for more.</summary>
    public List<Sprite> m_scoreMultiplerIcon = [];

    public static DPGUIColorInfoHandler Instance => field ??= Content.Get<DPGUIColorInfoHandler>("PartyLooks")!;

    public static DPGTeamInfo? GetTeamUIInfoFor(string? squadId) => Instance.m_teamColorInfo.Find(team => team.TeamId == squadId);
    public static GameInfo? GetGameInfoFor(string? gameId) => Instance.m_gameInfo.Find(game => game.GameId == gameId);
    public static Sprite GetMultiplierIcon(int times) => Instance.m_scoreMultiplerIcon[times == 2 ? 0 : 1];
}

/// <summary>Colours and pictures of one squad.</summary>
public sealed class DPGTeamInfo
{
    public string TeamId = "";
    public Color TeamColor, GradientFlagColor, GlowBgColor;
    public Sprite TeamIcon = null!, TeamBadgeIcon = null!, TopPodiumImg = null!, ColoredPodiumImg = null!, FloatHead = null!;
}

/// <summary>Name, picture and rules of one game.</summary>
public sealed class GameInfo
{
    public string GameId = "";
    public Sprite GameIcon = null!;
    [Term] public string GameName = "";
    [Template] public string Arena = "";

    /// <summary>One presses in it; in the others one walks or chooses a side.</summary>
    public bool HasButton;
    public List<GameRule> Rules = [];
}

/// <summary>One thing to know about a game.</summary>
public sealed class GameRule
{
    [Term] public string TutorialDescKey = "";
    public Sprite TutorialBigIcon = null!;
}
