using Protocol.Rooms;
using Tarsel.Analytics;

namespace Client;

/// <summary>The ways into a match and out of it.</summary>
public static class MatchEntry
{
    const int kTries = 3;
    const float kBetweenTries = 2;

    static bool areDownloadingAssets;

    extension(GameManager game)
    {
        public bool CanJoinGameViaCode => true;

        /// <summary>Into the next match: the one of the event, or a team match.</summary>
        /// <param name="whenAsked">Called only if a room is asked for: some events are played alone, and a map may not come.</param>
        public void QuickPlay(GameEventEntryDetail? eventEntryDetail = null, Action? whenAsked = null)
        {
            if (!QZ_UtilityClass.CheckForInternetOrShowAlert())
            {
                UIManager.Instance.PopLoadingScreen();
                return;
            }
            var custom = eventEntryDetail?.eventCustomData;
            if (custom is not null && MatchFamilies.All.Any(family => family.PlayAlone(custom))) return;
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

        /// <summary>The event is known, and the player can pay its fee.</summary>
        public bool CanJoinGameEvent(string eventId) => CachedEvent(eventId) is { } entry
            && (entry.eventCustomData?.eventFee is not { } fee || game.GameData.ProfileStats.HasEnoughOfCurrency(fee.Type, (int)Math.Round(fee.Value)));

        /// <summary>Ends when pictures and figures are at hand, or with false when they still fail to come after a few tries.</summary>
        public async Task<bool> AreAssetsDownloaded()
        {
            while (areDownloadingAssets) await Task.Yield();
            areDownloadingAssets = true;
            var (icons, figures) = (IconManager.Instance, AvatarManager.Instance);
            try
            {
                if (!await Fetch(() => icons.IsDownloadSuccess, icons.DownloadAssets) || !await Fetch(() => figures.IsDownloadSuccess, figures.DownloadAssets))
                    return false;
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

        /// <summary>Not into the room in which the player plays already.</summary>
        public bool CanJoinRoom(string? roomCode) =>
            string.IsNullOrEmpty(roomCode) || !game.InGame || game.GameData.Game?.Code != roomCode
            || game.GameData.GetMyPlayer() is not { IsSpectator: false }
            || game.PlayerCanvasMode is PlayerCanvasMode.eNone or PlayerCanvasMode.eGameOptionsMenu;

        /// <summary>Leaves the running match; who has his rank already, because he is out, has not quit.</summary>
        public void QuitMatch(ScreenNavigationArgs screenNavigationArgs, bool goHome)
        {
            IPlayer? me = game.GameData.GetCurrentGamePlayer();
            State? state = game.GameData.State;
            bool isPublic = state.GeneralSettings()?.isPublic ?? false;
            int? rank = MatchFamilies.Current?.MyRank;
            if (me is { IsSpectator: false })
            {
                if (goHome) QZGameAnalyticsDataHandler.SendMatchLeaveAnalyticsEvents(QZPlayerMatchLeaveReason.eLeaveGame);
                bool didQuit = rank is null || me.IsAlive;
                var stats = new Dictionary<string, object?> { ["win"] = false, ["quit"] = didQuit, ["isPublic"] = isPublic };
                if (rank >= 0) stats["pos"] = stats["spos"] = rank.Value;
                game.gameMatchHandler.AddRoundStat(stats);
                if (game.SFS.IsConnectedToGameRoom())
                {
                    game.SFS.SendLeaveGameMidway();
                }
                else
                {
                    QZGameAnalyticsDataHandler.setCurrentMatchState(MatchState.eAbandoned);
                    game.acsMatchEventHandler.HandleMatchEnd(stats, didQuit, me.IsAlive);
                }
            }
            // Home comes last: on the way there the room is left, and with it everything asked above.
            if (!goHome) return;
            HomeGreetings.OnMatchBrokenOff();
            QZUIManager.Instance.GoHome(screenNavigationArgs);
        }
    }

    static GameEventEntryDetail? CachedEvent(string eventId) => GameEventManager.GetInstance()?.GetCachedGameEventEntryDetail(eventId);

    static async Task<bool> Fetch(Func<bool> isThere, Func<Task> download)
    {
        for (int tries = 0; !isThere() && tries < kTries; tries++)
        {
            if (tries > 0) await Clock.Delay(kBetweenTries);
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
