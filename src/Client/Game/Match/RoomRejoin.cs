using Protocol.Rooms;

namespace Client;

/// <summary>Remembers the match that the player is in, so that he finds back after a lost connection or a killed game.</summary>
public static class RoomRejoin
{
    const string roomSaveKey = "sfsrc";
    const string hostSaveKey = "sfshc";
    const string kRoomEndTimeKey = "sfsret";

    static ILocalStorage Store => LocalStorage.Instance;

    extension(GameManager game)
    {
        public void SaveSFSRoomCode()
        {
            string code = game.GameData.GetRoomCode();
            if (code.Length > 0) Store.SetString(roomSaveKey, code);
            game.SaveHostId();
        }

        public void SaveHostId() => Store.SetString(hostSaveKey, game.SFS.GetHostId());

        /// <summary>The room waits for nobody until the end of a long match.</summary>
        /// <param name="iTimerPassAway">Seconds of the match that are gone.</param>
        public void SaveRoomEndTime(int iTimerPassAway) =>
            game.SaveRoomWaits(Math.Min((int)game.GameData.State.GetRoundEndTime() - iTimerPassAway, MatchLine.RoomWaits));

        /// <summary>So many seconds the room waits for somebody who falls out now.</summary>
        public void SaveRoomWaits(int seconds) => Store.SetDouble(kRoomEndTimeKey, Util.CurrentUTCTimestamp + seconds);

        /// <summary>So long his seat is surely kept: he may have fallen out as soon as it was noted.</summary>
        public int SecondsToRejoin => (int)Math.Max(0, Store.GetDouble(kRoomEndTimeKey) - MatchLine.NotedEvery - Util.CurrentUTCTimestamp);

        public bool IsSFSRoomEnded() => Util.CurrentUTCTimestamp - Store.GetDouble(kRoomEndTimeKey) > 0;
        public string GetSFSRoomCodeToRejoin() => Store.GetStringOrDefault(roomSaveKey);
        public string GetSFSHostCodeToRejoin() => Store.GetStringOrDefault(hostSaveKey);
        public bool CheckIfRejoinAvailable() => game.GetSFSRoomCodeToRejoin().Length > 0 && !game.IsSFSRoomEnded();

        /// <summary>Asks for the saved room; false when there is none any more.</summary>
        public bool CheckAndRejoinGame()
        {
            if (!game.CheckIfRejoinAvailable()) return false;
            game.isRejoiningRoom = true;
            game.SFS.RejoinGameFromHome(game.GetSFSRoomCodeToRejoin());
            return true;
        }

        /// <summary>False while it is worth another try: the room may still be there, but the network is not.</summary>
        public bool TryRejoin()
        {
            if (game.IsSFSRoomEnded()) return true;
            if (Util.IsInternetReachable) game.CheckAndRejoinGame();
            return Util.IsInternetReachable;
        }

        public void ClearSFSRoomCode()
        {
            game.isRejoiningRoom = false;
            Store.DeleteKey(roomSaveKey);
            Store.DeleteKey(kRoomEndTimeKey);
            Store.DeleteKey(hostSaveKey);
        }

        /// <summary>Nobody comes back into the last match: neither its room nor what the player carried there is needed any more.</summary>
        public void ForgetMatch()
        {
            game.ClearSFSRoomCode();
            foreach (var family in MatchFamilies.All) family.ForgetMatch();
        }
    }
}
