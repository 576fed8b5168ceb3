/*
 * Shows a shaking icon when a follow ping from this character's player arrives and the local
 * player is a squad mate who isn't spectating. Pings and removed timers are listened to only while
 * the component is enabled. The state is held in mContainer.Active: a ping turns it on, and the
 * end of the timer or a change in the character's condition turns it off.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>The icon above a player who has asked their squad to follow them. It disappears when the message expires.</summary>
public sealed class PingFollowMeScript : Component
{
    const float kMaxAngle = 50, kShakeTime = 1;
    const int kSwings = 10;

    [Field] Node mContainer = null!;
    [Field] Image iCon = null!;

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;

    string ActorId => Node.GetAbove<PWInputController>()?.Player?.Id ?? "";

    protected override void OnCreated() => mContainer.Active = false;

    protected override void OnEnabled()
    {
        Game.RaiseEvent += OnGameEvent;
        EventManager.AddEventListener<ActorCompRemovedEventArgs>(OnCompRemoved);
    }

    protected override void OnDisabled()
    {
        Game.RaiseEvent -= OnGameEvent;
        EventManager.RemoveEventListener<ActorCompRemovedEventArgs>(OnCompRemoved);
    }

    /// <summary>Hides the icon when the player is down or knocked out.</summary>
    protected override void OnFrame()
    {
        if (mContainer.Active && Node.GetAbove<Character>() is not { Condition: CharacterCondition.Normal }) mContainer.Active = false;
    }

    void OnGameEvent(string name, CoreEvent? gameEvent)
    {
        if (gameEvent is not PingMsgEvent { PingMessage: { } ping } || ping.PlayerId.Text != ActorId || !PingChatManager.IsFollowPing(ping.Id)) return;
        string? mySquad = Room.MySquadId();
        // Without the check for an empty id, two players without a squad would count as squad
        // mates.
        bool isSquadMate = !string.IsNullOrEmpty(mySquad) && Room.GetActorPlayer(ActorId).PlayerIds()?.SquadId == mySquad;
        if (!isSquadMate || Room.MyPlayer().IsSpectator()) return;
        iCon.Sprite = IconManager.Instance.GetIconSprite(PingChatManager.GetInstance().GetItemById(ping.Id)?.ImageName);
        mContainer.Active = true;
        // A new ping may come while the icon still shakes; stopping the old tween keeps the two
        // from running together.
        Tween.StopAll(iCon.Node);
        iCon.Node.Shake(kMaxAngle, kShakeTime, kSwings, randomness: 10, turn: true).Loop(times: -1);
    }

    void OnCompRemoved(ActorCompRemovedEventArgs e)
    {
        if (e.CompRemoved.Type != Types.TIMER || !mContainer.Active) return;
        // The removed timer may belong to another actor or purpose, so this checks whether the
        // player still has a ping timer. The icon also goes if the player is no longer in the
        // room.
        if (Room.GetActorPlayer(ActorId)?.FindOneComp(Types.TIMER, Ids.IN_GAME_PING_MESSAGE_TIMER) is null) mContainer.Active = false;
    }
}
