using Maps;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction.Prison;

/// <summary>The prison as each of its people finds it: cops fit through no hole, who is caught stays in, and the main gate opens late.</summary>
public sealed class PrisonWays(MapLayout map)
{
    readonly Dictionary<(string Who, bool IsShut), MapLayout> mMaps = [];
    readonly Dictionary<MapLayout, Footing> mFootings = [];

    /// <summary>Asked for with every step that anybody takes.</summary>
    public MapLayout For(bool isCop, bool isCaptured, bool isGateOpen)
    {
        var found = (Who: isCop ? "cops" : isCaptured ? "captured" : "robbers", IsShut: isCop || isCaptured || !isGateOpen);
        return mMaps.TryGetValue(found, out MapLayout? ways) ? ways : mMaps[found] = map.AsFoundBy(found.Who, found.IsShut);
    }

    /// <summary>Share of all tasks at which the main gate opens.</summary>
    public float GateOpens => map.Gates.FirstOrDefault(g => g.IsMain)?.Opens ?? 2;

    public Footing On(MapLayout ways)
    {
        if (!mFootings.TryGetValue(ways, out Footing? footing)) mFootings[ways] = footing = new Footing(ways);
        return footing;
    }
}
