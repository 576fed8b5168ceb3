using Protocol.Rooms;

namespace Client;

/// <summary>Shows chat messages during a match as bubbles at the edge of the screen, the newest at the bottom.</summary>
public sealed class InGameBubbleChatScreen : Component
{
    [Field] Template pfb_ChatBubble = null!;
    [Field] Node m_Content = null!;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnEnabled() => Game.RaiseEvent += OnGameEvent;

    protected override void OnDisabled() => Game.RaiseEvent -= OnGameEvent;

    void OnGameEvent(string name, CoreEvent? gameEvent)
    {
        if (gameEvent is NewChatEvent { PlayerChat: { } chat } && CanRead(chat.PlayerId)) AddChatMsg(chat.PlayerId, chat.Message);
    }

    /// <summary>Whether the local player sees the sender's messages. Spectators see none, and the living see those of ghosts only in some modes.</summary>
    static bool CanRead(RoomId senderId)
    {
        // In actor rooms the player is only known as an actor. There, everybody but spectators sees all messages.
        if (Game.GameData.GetMyPlayer() is not { } me) return Game.GameData.State.MyPlayer() is { } myActor && !myActor.IsSpectator();
        if (me.IsSpectator) return false;
        return MatchTraits.Current.GhostsAreHeard || !me.IsAlive || Game.GameData.GetPlayerById(senderId) is { IsAlive: true };
    }

    void AddChatMsg(RoomId playerId, string message)
    {
        var bubble = pfb_ChatBubble.Make(m_Content);
        bool isSenderKnown = bubble.Get<ChatBubbleMsgScript>()!.SetChat(playerId, message);
        if (!isSenderKnown) bubble.Destroy();
        // Missions count the player's messages in matches, except in classic rooms. Messages in a match belong to no chat channel.
        bool isActorRoom = Game.GameData.Game == null;
        if (isActorRoom && VLSDKManager.IsMe(playerId)) GameActionManager.ChatActions.OnInGameChatMessageSent?.Invoke(null);
    }
}
