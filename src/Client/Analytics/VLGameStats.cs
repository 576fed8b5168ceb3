using System.Globalization;

namespace Client;

/// <summary>What the events of <see cref="VLGameStatEvents"/> tell of one match.</summary>
public sealed class VLGameStats
{
    public const string kMode = "g_m", kPosition = "pos", kPlayers = "p_c", kTutorial = "tut", kWin = "win";

    readonly Dictionary<string, object> _VALUES = new() { [kPlayers] = 0, [kTutorial] = false, [kWin] = false };

    public VLGameStats()
    {
        VLGameStatEvents.OnTutorialFinish += OnTutorialGameFinish;
        VLGameStatEvents.OnGameCancel += ResetStats;
        VLGameStatEvents.OnGameEnded += OnGameEnded;
    }

    public string? GameId { get; private set; }
    public bool didWin { get; private set; }
    public int score { get; private set; }

    public int game_mode { get => GetIntValue(kMode); set => this[kMode] = value; }
    public int position { get => GetIntValue(kPosition); set => this[kPosition] = value; }
    public int playerCount { get => GetIntValue(kPlayers); set => this[kPlayers] = value; }
    public bool IsTutorialDone { get => GetBoolValue(kTutorial); set => this[kTutorial] = value; }

    /// <summary>0 for what was never told.</summary>
    public object this[string key]
    {
        get => _VALUES.GetValueOrDefault(key, 0f);
        set => _VALUES[key] = value;
    }

    public int GetIntValue(string key) => Convert.ToInt32(this[key], CultureInfo.InvariantCulture);
    public float GetFloatValue(string key) => Convert.ToSingle(this[key], CultureInfo.InvariantCulture);
    public bool GetBoolValue(string key) => Convert.ToBoolean(this[key], CultureInfo.InvariantCulture);
    public string? GetStringValue(string key) => this[key] as string;

    public void InitGameStats(string gameId, int gameMode, bool isTutorial)
    {
        ResetStats();
        GameId = gameId;
        game_mode = gameMode;
        IsTutorialDone = !isTutorial;
    }

    public void ResetStats()
    {
        (GameId, score) = (null, 0);
        position = playerCount = 0;
        IsTutorialDone = false;
    }

    public void ClearDataForKey(string key)
    {
        if (_VALUES.ContainsKey(key)) _VALUES[key] = 0;
    }

    public void UnSubscribeToMessages()
    {
        VLGameStatEvents.OnTutorialFinish -= OnTutorialGameFinish;
        VLGameStatEvents.OnGameCancel -= ResetStats;
        VLGameStatEvents.OnGameEnded -= OnGameEnded;
    }

    void OnTutorialGameFinish()
    {
        IsTutorialDone = true;
        VLGameStatEvents.RaiseSingleStatUpdateFor(kTutorial);
    }

    void OnGameEnded(string gameId, int gameMode, bool hasWon, int position, int points)
    {
        (didWin, score) = (hasWon, points);
        this.position = position;
    }
}
