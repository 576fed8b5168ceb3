namespace Client;

/// <summary>Names, colours and images of the squads and games of Pool Party, from PartyLooks.json.</summary>
public sealed class DPGUIColorInfoHandler
{
    public List<DPGTeamInfo> m_teamColorInfo = [];
    public List<GameInfo> m_gameInfo = [];
    public List<Sprite> m_positionIcons = [];

    /// <summary>Icons for multiplied points. The first is for double points, the second for all higher factors.</summary>
    public List<Sprite> m_scoreMultiplerIcon = [];

    public static DPGUIColorInfoHandler Instance => field ??= Content.Get<DPGUIColorInfoHandler>("PartyLooks")!;

    public static DPGTeamInfo? GetTeamUIInfoFor(string? squadId) => Instance.m_teamColorInfo.Find(team => team.TeamId == squadId);
    public static GameInfo? GetGameInfoFor(string? gameId) => Instance.m_gameInfo.Find(game => game.GameId == gameId);
    public static Sprite GetMultiplierIcon(int times) => Instance.m_scoreMultiplerIcon[times == 2 ? 0 : 1];
}

/// <summary>Colours and images of a squad.</summary>
public sealed class DPGTeamInfo
{
    public string TeamId = "";
    public Color TeamColor, GradientFlagColor, GlowBgColor;
    public Sprite TeamIcon = null!, TeamBadgeIcon = null!, TopPodiumImg = null!, ColoredPodiumImg = null!, FloatHead = null!;
}

/// <summary>Name, icon, arena and rules of a game.</summary>
public sealed class GameInfo
{
    public string GameId = "";
    public Sprite GameIcon = null!;
    [Term] public string GameName = "";
    [Template] public string Arena = "";

    /// <summary>True if the game is played with a button; false if players walk or choose a direction.</summary>
    public bool HasButton;
    public List<GameRule> Rules = [];
}

/// <summary>One of the rules that are shown before a game.</summary>
public sealed class GameRule
{
    [Term] public string TutorialDescKey = "";
    public Sprite TutorialBigIcon = null!;
}
