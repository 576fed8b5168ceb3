using Protocol.Rooms;
using Tarsel.Analytics;

namespace Client;

/// <summary>Joins and quits matches.</summary>
public static class MatchEntry
{
    const int kMaxTries = 3;
    const float kRetryDelay = 2;

    static bool areDownloadingAssets;

    extension(GameManager game)
    {
        /// <summary>Always true: players can join a room by its code at any time.</summary>
        public bool CanJoinGameViaCode => true;

        /// <summary>Joins the next match of an event, or a team match if no event is given.</summary>
        /// <param name="whenAsked">Called right before a room is requested.</param>
        public void QuickPlay(GameEventEntryDetail? eventEntryDetail = null, Action? whenAsked = null)
        {
            if (!QZ_UtilityClass.CheckForInternetOrShowAlert())
            {
                UIManager.Instance.PopLoadingScreen();
                return;
            }
            var custom = eventEntryDetail?.eventCustomData;
            if (custom is not null && TryPlayAlone(custom)) return;
            var mode = TeamMatch.ModeOr(eventEntryDetail);
            string eventId = eventEntryDetail?.eventEntry?.Id ?? TeamMatch.EventId;
            GameMapDownloader.LoadMap((GameMap?)custom?.Map ?? TeamMatch.Map, isThere =>
            {
                if (!isThere)
                {
                    TellMapIsMissing();
                    return;
                }
                whenAsked?.Invoke();
                game.SFS.QuickPlayEvent(eventId, (int)mode);
            });
        }

        public void QuickPlay(string eventId) => game.QuickPlay(CachedEvent(eventId));

        /// <summary>True if the event is known and the player can pay its fee.</summary>
        public bool CanJoinGameEvent(string eventId)
        {
            if (CachedEvent(eventId) is not { } entry) return false;
            if (entry.eventCustomData?.eventFee is not { } fee) return true;
            return game.GameData.ProfileStats.HasEnoughOfCurrency(fee.Type, (int)Math.Round(fee.Value));
        }

        /// <summary>Downloads icons and figures if necessary. Returns false if that still fails after a few tries.</summary>
        public async Task<bool> AreAssetsDownloaded()
        {
            while (areDownloadingAssets) await Task.Yield();
            areDownloadingAssets = true;
            var icons = IconManager.Instance;
            var figures = AvatarManager.Instance;
            try
            {
                if (!await Fetch(() => icons.IsDownloadSuccess, icons.DownloadAssets)) return false;
                if (!await Fetch(() => figures.IsDownloadSuccess, figures.DownloadAssets)) return false;
                while (!icons.IsInitialised || !figures.IsInitialised) await Task.Yield();
                return true;
            }
            finally
            {
                areDownloadingAssets = false;
            }
        }

        public void JoinRoom(string roomCode, JoinType joinType, string senderId)
        {
            switch (joinType)
            {
                case JoinType.CODE: game.SFS.JoinGameFromCodeEntryScreen(roomCode, JoinAs.PLAYER_THEN_SPECTATOR); break;
                case JoinType.GAME_INVITE: game.SFS.JoinGameFromGameInvite(roomCode, senderId, JoinAs.PLAYER_THEN_SPECTATOR); break;
                case JoinType.FROM_FRIEND_LIST: game.SFS.JoinGameFromFriendsListScreen(roomCode, senderId); break;
            }
        }

        /// <summary>
        /// False if the player already takes part in that classic room. Always true for actor-component rooms, for which GameData.Game is null.
        /// </summary>
        public bool CanJoinRoom(string? roomCode)
        {
            bool isInThatRoom = !string.IsNullOrEmpty(roomCode) && game.InGame && game.GameData.Game?.Code == roomCode;
            bool isInMenus = game.PlayerCanvasMode is PlayerCanvasMode.eNone or PlayerCanvasMode.eGameOptionsMenu;
            bool isPlaying = game.GameData.GetMyPlayer() is { IsSpectator: false } && !isInMenus;
            return !(isInThatRoom && isPlaying);
        }

        /// <summary>Leaves the running match. Players who are eliminated and already have their rank don't count as quitters.</summary>
        /// <param name="goHome">False if the player first sees their rank.</param>
        public void QuitMatch(ScreenNavigationArgs screenNavigationArgs, bool goHome)
        {
            if (game.GameData.GetCurrentGamePlayer() is { IsSpectator: false } me) game.ReportLeaving(me, goHome);
            // Going home leaves the room and drops the data that is used above, so it comes last.
            if (!goHome) return;
            HomeGreetings.OnMatchLeftEarly();
            QZUIManager.Instance.GoHome(screenNavigationArgs);
        }

        /// <summary>Records how the match has ended for the player, and reports that they leave it.</summary>
        void ReportLeaving(IPlayer me, bool goHome)
        {
            bool isPublic = game.GameData.State.GeneralSettings()?.isPublic ?? false;
            int? rank = MatchFamilies.Current?.MyRank;
            // If the player first sees their rank, the match is logged when its result arrives.
            if (goHome) QZGameAnalyticsDataHandler.SendMatchLeaveAnalyticsEvents(QZPlayerMatchLeaveReason.eLeaveGame);
            bool didQuit = rank is null || me.IsAlive;
            var stats = new Dictionary<string, object?> { ["win"] = false, ["quit"] = didQuit, ["isPublic"] = isPublic };
            if (rank is { } place) stats[MatchStats.PLACE] = stats[MatchStats.SQUAD_PLACE] = place;
            game.gameMatchHandler.AddRoundStat(stats);
            if (game.SFS.IsConnectedToGameRoom())
            {
                game.SFS.SendLeaveGameMidway();
                return;
            }
            // The room can't report the end of the match now, so the client does.
            QZGameAnalyticsDataHandler.setCurrentMatchState(MatchState.eAbandoned);
            game.acsMatchEventHandler.HandleMatchEnd(stats, didQuit, me.IsAlive);
        }
    }

    /// <summary>Starts an event that is played alone. Returns false if the event needs a room.</summary>
    static bool TryPlayAlone(GameEventCustomData custom)
    {
        foreach (var family in MatchFamilies.All)
        {
            bool hasStarted = family.PlayAlone(custom);
            if (hasStarted) return true;
        }
        return false;
    }

    static GameEventEntryDetail? CachedEvent(string eventId) => GameEventManager.GetInstance()?.GetCachedGameEventEntryDetail(eventId);

    static async Task<bool> Fetch(Func<bool> isThere, Func<Task> download)
    {
        for (int tries = 0; !isThere() && tries < kMaxTries; tries++)
        {
            if (tries > 0) await Clock.Delay(kRetryDelay);
            await download();
        }
        return isThere();
    }

    static void TellMapIsMissing()
    {
        UIManager.Instance.PopLoadingScreen();
        QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Get("Failed to download map.Try again later."));
    }
}
