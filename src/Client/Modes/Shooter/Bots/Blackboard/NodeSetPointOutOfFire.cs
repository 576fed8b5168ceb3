using Client;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>Finds the nearest point outside the fire or tornado in which the bot stands. Fails if the bot isn't in one that hurts it.</summary>
public sealed class NodeSetPointOutOfFire : TreeTask
{
    const float kEdgeDistance = 1, kSearchRadius = 20;

    public SharedPwInputController controller = new();
    public SharedVariable<Vector2> point = new();

    static State? Room => GameManager.GetInstance().GameData.State;

    public override TreeStatus OnUpdate()
    {
        var place = Node.WorldPosition;
        var areas = Areas(Types.MOLLY_AREA_DAMAGE).Concat(Areas(Types.TORNADO_AREA_DAMAGE));
        if (areas.FirstOrDefault(candidate => Hurts(candidate, place)) is not { } area) return TreeStatus.Failure;
        // The room measures areas in thousandths of a unit.
        var middle = new Vector2(area.X, area.Y) / 1000;
        var direction = place == middle ? Vector2.UnitX : BotSenses.Unit(place - middle);
        float radius = area.Scale / 1000f;
        var outside = middle + direction * (radius + kEdgeDistance);
        point.Value = BotSenses.Map?.Walk.Nearest(outside, kSearchRadius, reachableFrom: place) ?? outside;
        return TreeStatus.Success;
    }

    static IEnumerable<AreaDamage?> Areas(string type) => Room.Game().FindAll<AreaDamage>(type) ?? [];

    bool Hurts(AreaDamage? area, Vector2 place)
    {
        if (area is null || !area.IsInside(place)) return false;
        bool isFromAlly = controller.Value?.Actor.ArePlayerAllies(Room.GetActorPlayer(area.KillerId)) ?? false;
        return !isFromAlly;
    }
}
