using Protocol;
using Protocol.Rooms;

namespace Client;

/// <summary>Commands to the current room, in the format that a classic or an actor-component room expects.</summary>
public static class RoomCommands
{
    const string kSpectator = "suid";

    /// <summary>Data of the current room: <c>State</c> is set in actor-component rooms, <c>Game</c> in classic ones.</summary>
    static GameData Room => GameManager.GetInstance().GameData;

    public static void SendChat(this SFSManager sfs, string message)
    {
        string command = IsActorRoom ? AcsContract.CHAT_SENDER : RoomSendCommands.CHAT;
        sfs.SendToGameRoom(command, new KeyValues(capacity: 1).PutUtf(RequestKeys.MESSAGE, message));
    }

    /// <summary>Reports that the player is typing, so that the bots in a meeting wait for the message.</summary>
    public static void SendTyping(this SFSManager sfs) => sfs.SendToGameRoom(RoomSendCommands.TYPING, new KeyValues());

    public static void RelayAnimation(this SFSManager sfs, AnimationData animationData)
    {
        string command = IsActorRoom ? AcsContract.RELAY_ANIMATION_SENDER : RoomSendCommands.RELAY_ANIMATION;
        sfs.SendToGameRoom(command, animationData.ToSFS());
    }

    public static void Replay(this SFSManager sfs)
    {
        if (Room.State is { } state) state.MyPlayer().SetReplay();
        else if (Room.Game is not null) sfs.SendToGameRoom(RoomSendCommands.REPLAY, new KeyValues());
    }

    public static void JoinAsPlayer(this SFSManager sfs)
    {
        if (Room.State is { } state)
        {
            if (state.MyPlayer() is { } me && me.IsSpectator()) me.SpectatorJoinAsPlayer();
        }
        else if (Room.Game is not null)
        {
            sfs.SendToGameRoom(RoomSendCommands.JOIN_GAME_AS_PLAYER, new KeyValues());
        }
    }

    /// <summary>Asks the room to give a spectator a seat.</summary>
    /// <param name="spectatorSFSUserId">The spectator's id in a classic room.</param>
    /// <param name="sSpectId">The spectator's id in an actor-component room.</param>
    public static void JoinASpectatorAsPlayer(this SFSManager sfs, int spectatorSFSUserId, string sSpectId)
    {
        if (Room.State is { } state) state.MyPlayer().JoinASpectatorAsPlayer(sSpectId);
        else if (Room.Game is not null)
            sfs.SendToGameRoom(RoomSendCommands.JOIN_GAME_AS_PLAYER, new KeyValues(capacity: 1).PutInt(kSpectator, spectatorSFSUserId));
    }

    static bool IsActorRoom => GameManager.GetInstance().IsACS();
}
