/*
 * Picks a goal in `OnStart` and walks to it in `OnUpdate`. The goal is a random offset from the
 * bot's place or, later on, from a point on the way to the enemy that `Rumour` names. It is pulled
 * toward the storm's ending circle before it is moved to walkable ground, since the pull can end
 * on a blocked spot.
 */
namespace Client;

/// <summary>Looks for somebody or something in the safe part of a large map.</summary>
public sealed class WalkAbout : BotTask
{
    const float kWay = 26, kVague = 8, kPeace = 30;

    Vector2 mPlace;
    /// <summary>
    /// Time of the first `OnStart`, or -1 before it.
    /// </summary>
    float mLanded = -1;

    public override void OnStart()
    {
        var (sin, cos) = MathF.SinCos(Chance(0, MathF.Tau));
        if (mLanded < 0) mLanded = Clock.Now;
        // once everybody has had time to arm himself, he often has a feeling where somebody could be
        var from = Clock.Now - mLanded > kPeace && Chance(0, 1) < 0.5f && Rumour() is { } place ? Vector2.Lerp(Place, place, Chance(0.4f, 0.9f)) : Place;
        // The goal lies 10.4 to 26 from the bot's own place, or 3.2 to 8 from a rumoured point.
        mPlace = from + new Vector2(cos, sin) * Chance(0.4f, 1) * (from == Place ? kWay : kVague);
        if (StormHandler.Instance is { CurrentWave: not null } storm && Vector2.Distance(mPlace, storm.EndingCenter()) > storm.GetEndingRadius())
            mPlace = Vector2.Lerp(mPlace, storm.EndingCenter(), 0.5f);
        if (Map is { } map && map.Walk.Nearest(mPlace, 15, Place) is { } free) mPlace = free;
    }

    /// <summary>
    /// Returns the place of the nearest enemy in normal condition, seen or not, or null.
    /// </summary>
    Vector2? Rumour()
    {
        Vector2? nearest = null;
        GameManager game = GameManager.GetInstance();
        var me = game.GameData.State.GetActorPlayer(Me.PlayerId);
        foreach (var figure in game.GameObjectData.PWPlayerDict.Values)
            if (figure is PWPlayerController other && other.IsAlive() && other.Character is { Condition: CharacterCondition.Normal } && other.Character != Me && !me.ArePlayerAllies(other.Player)
                && (nearest is not { } known || Vector2.Distance(Place, other.Node.WorldPosition) < Vector2.Distance(Place, known))) nearest = other.Node.WorldPosition;
        return nearest;
    }

    public override TreeStatus OnUpdate()
    {
        if (Vector2.Distance(Place, mPlace) < 1.5f) return TreeStatus.Success;
        GoTo(mPlace);
        // Without a path, the task gives up only if the goal is more than 40 away.
        return Agent is { HasPath: false, Remaining: 0 } && Vector2.Distance(Place, mPlace) > 40 ? TreeStatus.Failure : TreeStatus.Running;
    }
}
