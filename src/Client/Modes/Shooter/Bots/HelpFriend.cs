/*
 * Picks the nearest ally who is down in `OnStart` and keeps to him until he is up or gone.
 * `OnUpdate` walks to him and, once the reviver ability is in its zone, stops and presses revive
 * in each update.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Runs to a friend who is down and helps him up.</summary>
public sealed class HelpFriend : BotTask
{
    PWPlayerController? mFriend;

    public float Within { get; set; } = 22;

    public override void OnStart()
    {
        mFriend = null;
        GameManager game = GameManager.GetInstance();
        Actor? me = game.GameData.State.GetActorPlayer(Me.PlayerId);
        // Starts as the limit and shrinks with each match, so an ally at exactly `Within` is left
        // out.
        float nearest = Within;
        foreach (var figure in game.GameObjectData.PWPlayerDict.Values)
            if (figure is PWPlayerController other && other.IsAlive() && other.Character != Me && IsDown(other) && me.ArePlayerAllies(other.Player)
                && Vector2.Distance(Place, other.Node.WorldPosition) is var distance && distance < nearest) (mFriend, nearest) = (other, distance);
    }

    public override TreeStatus OnUpdate()
    {
        // Also ends the task when `OnStart` found nobody.
        if (!mFriend.IsAlive() || !IsDown(mFriend)) return TreeStatus.Failure;
        if (Me.FindAbility<CharacterReviverAbility>() is { IsInReviveZone: true } reviver)
        {
            Agent.Destination = null;
            reviver.OnReviveButtonPressed();
        }
        else GoTo(mFriend.Node.WorldPosition);
        return TreeStatus.Running;
    }

    static bool IsDown(PWPlayerController other) => GameManager.GetInstance().GameData.State.GetActorPlayer(other.Player?.Id).IsDown();
}
