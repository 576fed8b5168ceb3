/*
 * Holds the statistics of a match, most of them in a dictionary keyed by column name, while the
 * id, the result and the score are plain properties. The typed properties go through the indexer
 * and the converting getters, so a column may hold any type that Convert accepts. The constructor
 * subscribes the instance to the static events of VLGameStatEvents, which then refer to it until
 * Dispose is called.
 */
using System.Globalization;

namespace Client;

/// <summary>Statistics of one match, to be reported by <see cref="VLGameStatEvents"/>. Unused: none of the game's modes collects them.</summary>
public sealed class VLGameStats : IDisposable
{
    readonly Dictionary<string, object> _VALUES = new() { [COLUMNS.player_count] = 0, [COLUMNS.tutorial] = false, [COLUMNS.didWin] = false };

    bool _IsSubscribedToEvents;

    public VLGameStats() => Init();

    public string? GameId { get; private set; }
    public bool didWin { get; private set; }
    public int score { get; set; }

    public int game_mode { get => GetIntValue(COLUMNS.game_mode); set => this[COLUMNS.game_mode] = value; }
    public int position { get => GetIntValue(COLUMNS.position); set => this[COLUMNS.position] = value; }
    public int playerCount { get => GetIntValue(COLUMNS.player_count); set => this[COLUMNS.player_count] = value; }
    public bool IsTutorialDone { get => GetBoolValue(COLUMNS.tutorial); set => this[COLUMNS.tutorial] = value; }

    public object this[string key] { get => GetFieldValue(key); set => _VALUES[key] = value; }

    /// <summary>Value of a column; 0 if it was never set.</summary>
    public object GetFieldValue(string key) => _VALUES.GetValueOrDefault(key, 0f);

    /// <summary>
    /// An unset column arrives as 0f and gives 0, and a stored false also gives 0. A string that
    /// isn't a number throws.
    /// </summary>
    public int GetIntValue(string key) => Convert.ToInt32(this[key], CultureInfo.InvariantCulture);
    public float GetFloatValue(string key) => Convert.ToSingle(this[key], CultureInfo.InvariantCulture);
    public bool GetBoolValue(string key) => Convert.ToBoolean(this[key], CultureInfo.InvariantCulture);
    /// <summary>
    /// Gives null for a column that holds no string, and so for an unset one, whose default is 0f.
    /// </summary>
    public string? GetStringValue(string key) => this[key] as string;

    public void InitGameStats(string gameId, int gameMode, bool isTutorial)
    {
        // Must come before the assignments below, since it clears the id and the tutorial value.
        ResetStats();
        GameId = gameId;
        game_mode = gameMode;
        // A tutorial match starts as not done, and OnTutorialGameFinish changes that. Other
        // matches count as done from the start.
        IsTutorialDone = !isTutorial;
    }

    /// <summary>Resets id, score, rank, number of players and tutorial. The mode, the result and all other values stay.</summary>
    public void ResetStats()
    {
        GameId = null;
        score = 0;
        position = 0;
        playerCount = 0;
        IsTutorialDone = false;
    }

    public void ClearDataForKey(string key)
    {
        // Stores the int 0 whatever the type was before; GetBoolValue reads it as false. Unknown
        // keys aren't added.
        if (_VALUES.ContainsKey(key)) _VALUES[key] = 0;
    }

    public void UnSubscribeToMessages()
    {
        // The flag makes a second call, such as Dispose after UnSubscribeToMessages, do nothing.
        if (!_IsSubscribedToEvents) return;
        _IsSubscribedToEvents = false;
        VLGameStatEvents.OnTutorialFinish -= OnTutorialGameFinish;
        VLGameStatEvents.OnGameCancel -= ResetStats;
        VLGameStatEvents.OnGameEnded -= OnGameEnded;
    }

    public void Dispose() => UnSubscribeToMessages();

    void Init()
    {
        if (_IsSubscribedToEvents) return;
        _IsSubscribedToEvents = true;
        VLGameStatEvents.OnTutorialFinish += OnTutorialGameFinish;
        VLGameStatEvents.OnGameCancel += ResetStats;
        VLGameStatEvents.OnGameEnded += OnGameEnded;
    }

    void OnTutorialGameFinish()
    {
        // Must be set before the event, because listeners receive only the key. If
        // VLGameStatEvents holds this instance and has listeners, the column is back at 0 after
        // the call.
        IsTutorialDone = true;
        VLGameStatEvents.RaiseSingleStatUpdateFor(COLUMNS.tutorial);
    }

    void OnGameEnded(string gameId, int gameMode, bool hasWon, int place, int points)
    {
        didWin = hasWon;
        score = points;
        position = place;
    }

    /// <summary>Column names of the values.</summary>
    public static class COLUMNS
    {
        public const string session_id = "s_id", game_mode = "g_m", game_appname = "g_an", player_count = "p_c";
        public const string position = "pos", tutorial = "tut", didWin = "win";

        public static readonly string[] VALUES = [game_mode, game_appname, position, session_id, player_count, tutorial, didWin];
    }
}
