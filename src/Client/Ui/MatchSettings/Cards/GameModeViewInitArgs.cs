using Protocol.Rooms;

namespace Client;

/// <summary>
/// Options for the grid of modes. The functions receive a mode and whether the room is public, the callback a mode and <see cref="syncToServer"/>.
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
