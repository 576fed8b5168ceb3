using Protocol.Rooms;

namespace Client;

/// <summary>Stores the room of the running match, so that the player can rejoin it after a lost connection or a restart of the game.</summary>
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

        /// <summary>Saves until when the match can be rejoined: as long as the seat is kept, but not beyond the end of the round.</summary>
        /// <param name="iTimerPassAway">Seconds to subtract from the length of the round.</param>
        public void SaveRoomEndTime(int iTimerPassAway)
        {
            int lengthOfRound = (int)game.GameData.State.GetRoundEndTime();
            int restOfRound = lengthOfRound - iTimerPassAway;
            game.SaveRoomWaits(Math.Min(restOfRound, MatchLine.RejoinTime));
        }

        /// <summary>Saves that the match can be rejoined for that many seconds from now.</summary>
        public void SaveRoomWaits(int seconds) => Store.SetDouble(kRoomEndTimeKey, Util.CurrentUTCTimestamp + seconds);

        /// <summary>
        /// Seconds for which the seat is certainly still kept. The saved time assumes that the connection broke just before the next save. Since it may have
        /// broken right after the last save, the interval between two saves is subtracted.
        /// </summary>
        public int SecondsToRejoin => (int)Math.Max(0, Store.GetDouble(kRoomEndTimeKey) - MatchLine.SaveInterval - Util.CurrentUTCTimestamp);

        /// <summary>True if the time to rejoin the saved room is over, or if no room is saved.</summary>
        public bool IsSFSRoomEnded() => Util.CurrentUTCTimestamp > Store.GetDouble(kRoomEndTimeKey);
        public string GetSFSRoomCodeToRejoin() => Store.GetStringOrDefault(roomSaveKey);
        public string GetSFSHostCodeToRejoin() => Store.GetStringOrDefault(hostSaveKey);
        public bool CheckIfRejoinAvailable() => game.GetSFSRoomCodeToRejoin().Length > 0 && !game.IsSFSRoomEnded();

        /// <summary>Asks the server to let the player rejoin the saved room. Returns false if no room is saved, or if its time is over.</summary>
        public bool CheckAndRejoinGame()
        {
            if (!game.CheckIfRejoinAvailable()) return false;
            game.isRejoiningRoom = true;
            game.SFS.RejoinGameFromHome(game.GetSFSRoomCodeToRejoin());
            return true;
        }

        /// <summary>True while the saved room could still be rejoined, but there is no internet connection.</summary>
        public bool MustWaitToRejoin => !game.IsSFSRoomEnded() && !Util.IsInternetReachable;

        public void ClearSFSRoomCode()
        {
            game.isRejoiningRoom = false;
            Store.DeleteKey(roomSaveKey);
            Store.DeleteKey(kRoomEndTimeKey);
            Store.DeleteKey(hostSaveKey);
        }

        /// <summary>Deletes the saved room and what the modes have stored for a rejoin.</summary>
        public void ForgetMatch()
        {
            game.ClearSFSRoomCode();
            foreach (var family in MatchFamilies.All) family.ForgetMatch();
        }
    }
}
