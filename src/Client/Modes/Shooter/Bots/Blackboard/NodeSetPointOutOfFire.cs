using Client;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>The nearest place beside the flames or the whirl of another squad in which he stands; fails where nothing hurts him.</summary>
public sealed class NodeSetPointOutOfFire : TreeTask
{
    const float kBeside = 1, kLooks = 20;

    public SharedPwInputController controller = new();
    public SharedVariable<Vector2> point = new();

    static State? Room => GameManager.GetInstance().GameData.State;

    public override TreeStatus OnUpdate()
    {
        var place = Node.WorldPosition;
        if (Areas(Types.MOLLY_AREA_DAMAGE).Concat(Areas(Types.TORNADO_AREA_DAMAGE)).FirstOrDefault(area => Hurts(area, place)) is not { } area)
            return TreeStatus.Failure;
        var middle = new Vector2(area.X, area.Y) / 1000;
        var way = place == middle ? Vector2.UnitX : BotSenses.Unit(place - middle);
        var beside = middle + way * (area.Scale / 1000f + kBeside);
        point.Value = BotSenses.Map?.Walk.Nearest(beside, kLooks, place) ?? beside;
        return TreeStatus.Success;
    }

    static IEnumerable<AreaDamage?> Areas(string type) => Room.Game().FindAll<AreaDamage>(type) ?? [];

    bool Hurts(AreaDamage? area, Vector2 place) =>
        area?.IsInside(place) == true && !(controller.Value?.Actor.ArePlayerAllies(Room.GetActorPlayer(area.KillerId)) ?? false);
}
