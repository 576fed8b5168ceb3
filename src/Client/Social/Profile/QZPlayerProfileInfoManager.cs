/*
 * Keeps counters of wins, tasks, kills and sabotages in LocalStorage and turns them into rows for
 * the statistics. The properties read and write the storage on each access, so no count is cached
 * here, and CountWin and CountTask simply increment them. Favourites don't use the counters:
 * outfit and colour come from the profile's avatar. Mode and map come from the analytics data for
 * the local player, and from the lobby or fixed defaults for others.
 */
using Protocol.Rooms;
using Tarsel.Analytics;

namespace Client;

/// <summary>Counts the player's achievements as pumble and as devil on this device, and provides the favourites for profiles.</summary>
public sealed class QZPlayerProfileInfoManager
{
    /// <summary>
    /// Keys in the local storage. Renaming one would leave the count stored under the old name
    /// behind.
    /// </summary>
    const string kWinsAsPumble = "pumbleWins", kWinsAsDevil = "devilWins", kTasksAlive = "tl_tsk_com_al", kTasksAsGhost = "tl_tsk_com_gh", kKills = "tl_kills",
        kSabotages = "tl_sabotages";

    static QZPlayerProfileInfoManager? sInstance;

    QZPlayerProfileInfoManager() { }

    /// <summary>Number of matches won as a pumble. When first read, the count starts with all matches that the player has won so far, in any role.</summary>
    public static int TotalWinsAsPumble
    {
        get
        {
            // Storing the total makes this happen only once. With 12 matches won so far, the first
            // read stores and returns 12, and later reads return whatever is stored by then.
            if (!LocalStorage.Instance.HasKey(kWinsAsPumble)) LocalStorage.Instance.SetInt(kWinsAsPumble, GetTotalMatchesWon());
            return LocalStorage.Instance.GetInt(kWinsAsPumble);
        }
        set => LocalStorage.Instance.SetInt(kWinsAsPumble, value);
    }

    public static int TotalWinsAsDevil { get => Read(kWinsAsDevil); set => LocalStorage.Instance.SetInt(kWinsAsDevil, value); }
    public static int TotalTaskCompletedAsAlive { get => Read(kTasksAlive); set => LocalStorage.Instance.SetInt(kTasksAlive, value); }
    public static int TotalTaskCompletedAsGhost { get => Read(kTasksAsGhost); set => LocalStorage.Instance.SetInt(kTasksAsGhost, value); }
    public static int TotalKills { get => Read(kKills); set => LocalStorage.Instance.SetInt(kKills, value); }
    public static int TotalSaboatges { get => Read(kSabotages); set => LocalStorage.Instance.SetInt(kSabotages, value); }

    static int GetTotalMatchesWon() => ProfileStats.Mine.GetTotalWins();

    static GameManager Game => GameManager.GetInstance();
    static Protocol.Rooms.Classic.Avatar? MyAvatar => Game.GetMyProfile().Avatar;

    /// <summary>Not in use, since all other members are static.</summary>
    public static QZPlayerProfileInfoManager Instance() => sInstance ??= new();

    /// <summary>Counts a win for the profile. Wins in modes without devils count as wins of a pumble.</summary>
    public static void CountWin(bool isDevil)
    {
        // The increment reads before it writes. A pumble win counted while the key is still
        // missing is thus added to the starting total, so 12 becomes 13.
        if (isDevil) TotalWinsAsDevil++;
        else TotalWinsAsPumble++;
    }

    public static void CountTask(bool isAlive)
    {
        if (isAlive) TotalTaskCompletedAsAlive++;
        else TotalTaskCompletedAsGhost++;
    }

    /// <summary>
    /// The counters describe only the local player, so profiles of others get no statistics, and
    /// the actions are only for others. QZPlayerProfileInfoView just tests which sections are
    /// contained, so their order has no effect there.
    /// </summary>
    public static List<PlayerProfileInfoSection> GetPlayerProfileInfoSections(bool isMyPlayerView) => isMyPlayerView
        ? [PlayerProfileInfoSection.ePlayerStats, PlayerProfileInfoSection.ePlayerFav]
        : [PlayerProfileInfoSection.ePlayerFav, PlayerProfileInfoSection.ePlayerActions];

    public static List<PlayerProfileColumnData> GetPlayerPumbleStatsInfo() =>
    [
        new(PlayerProfileInfoType.ePumbleWin, "PUMBLE_WINS", TotalWinsAsPumble),
        new(PlayerProfileInfoType.ePumbleTaskCompletes, "TASK_COMPLETED", TotalTaskCompletedAsAlive),
        new(PlayerProfileInfoType.eGhostTaskCompletes, "GHOST_TASK_COMPLETED", TotalTaskCompletedAsGhost),
    ];

    public static List<PlayerProfileColumnData> GetPlayerDevilStatsInfo() =>
    [
        new(PlayerProfileInfoType.eDevilWin, "DEVIL_WINS", TotalWinsAsDevil),
        new(PlayerProfileInfoType.eDevilKills, "KILLS", TotalKills),
        new(PlayerProfileInfoType.eDevilSabotages, "SABOTAGES", TotalSaboatges),
    ];

    public static List<PlayerProfileColumnData> GetPlayerFavouritesInfo(IPlayerProfileInfo info)
    {
        // Only the colour is added unconditionally. The columns are filled by index, so a missing
        // entry moves the later ones up: without an equipped outfit, the colour takes the first
        // column.
        List<PlayerProfileColumnData> favourites = [];
        if (AvatarOf(info)?.IsHeroEquipped() == true) Add(PlayerProfileInfoType.eFavOutfit, "LAST_OUTFIT", GetLastSelectedSkin(info));
        Add(PlayerProfileInfoType.eFavColor, "LAST_COLOR", GetLastSelectedColorName(info));
        GameMode mode = GetLastPlayedMode(info.IsMyPlayer);
        if (mode != GameMode.NONE) Add(PlayerProfileInfoType.eFavMode, "LAST_MODE", QZ_UtilityClass.GetModeName(mode));
        GameMap map = GetLastPlayedGameMap(info.IsMyPlayer);
        if (map != GameMap.NONE) Add(PlayerProfileInfoType.eFavMap, "LAST_MAP", QZ_UtilityClass.GetLocaliziedMapName(map));
        return favourites;

        // The column shows the number only when words is empty, so 0 is just a filler here.
        void Add(PlayerProfileInfoType type, string header, string words) => favourites.Add(new(type, header, number: 0, words));
    }

    /// <summary>
    /// Without an avatar, colour 0 is looked up.
    /// </summary>
    public static ColorInfo? GetLastSelectedColor(IPlayerProfileInfo info) => Game.GetColorInfo(AvatarOf(info)?.Color ?? 0);

    public static string GetLastSelectedColorName(IPlayerProfileInfo info) => ScriptLocalization.Get(GetLastSelectedColor(info)?.Name);

    public static string GetLastSelectedSkin(IPlayerProfileInfo info) => AvatarOf(info)?.GetPlayerHero()?.Configuration.HeroName ?? "";

    /// <summary>
    /// The local player's avatar is read from the game's profile on each call, so a changed outfit
    /// or colour is picked up the next time the favourites are built. For others it is the avatar
    /// that the opening screen passed, which may be null.
    /// </summary>
    public static IAvatar? AvatarOf(IPlayerProfileInfo info) => info.IsMyPlayer ? MyAvatar : info.PlayerAvatar;

    /// <summary>The local player's last mode. For other players, the mode of the current lobby, or the default mode outside a lobby.</summary>
    public static GameMode GetLastPlayedMode(bool isMyPlayer)
    {
        if (isMyPlayer) return QZGameAnalyticsDataHandler.GetCurrentGameMode();
        return Game.gameState == SubState.Lobby ? Game.Mode : ClassicChoices.kUsualMode;
    }

    /// <summary>
    /// Follows the same rule as the mode: for other players, Game.Map counts only in the lobby
    /// state, and any other state gives MANSION.
    /// </summary>
    public static GameMap GetLastPlayedGameMap(bool isMyPlayer)
    {
        if (isMyPlayer) return QZGameAnalyticsDataHandler.GetCurrentSelectedMap();
        return Game.gameState == SubState.Lobby ? Game.Map : GameMap.MANSION;
    }

    static int Read(string key) => LocalStorage.Instance.GetIntOrDefault(key);
}
