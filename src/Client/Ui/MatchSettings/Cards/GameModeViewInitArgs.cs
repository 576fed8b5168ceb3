using Protocol.Rooms;

namespace Client;

/// <summary>
/// Options for the grid of modes. The three functions are called with a mode and with true if the room is public. <see cref="onCardSelected"/> is called with
/// the chosen mode and the value of <see cref="syncToServer"/>.
/// </summary>
public struct GameModeViewInitArgs(GameMode mode, GameData? gameData, bool isPublic)
{
    public GameData? gameData = gameData;
    public Func<GameMode, bool, bool>? gameModeEnabledCheckFunc;
    public Func<GameMode, bool, int>? iqUnlockPointsFetchFunc;
    public Func<GameMode, bool, bool>? canPlayModeCheckFunc;
    public Action<int, bool>? onCardSelected;
    public IEnumerable<ModeSelectionUIDetails>? modeDetailsList;
    public bool isPublic = isPublic;
    public bool syncToServer = true;
    public GameMode selectedMode = mode;
    public int XPPointsEarned;
}
