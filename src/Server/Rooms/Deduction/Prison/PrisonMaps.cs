using Maps;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction.Prison;

/// <summary>
/// The prison's map with the obstacles for each group: cops can't use the holes, captured robbers can't leave, and only free robbers get through the
/// main gate, once it is open.
/// </summary>
public sealed class PrisonMaps(MapLayout map)
{
    readonly Dictionary<(string Group, bool IsGateShut), MapLayout> mMaps = [];
    readonly Dictionary<MapLayout, WalkCheck> mWalkChecks = [];

    /// <summary>The map for one group of players. Each map is made only once, since the method is called with every step that a player takes.</summary>
    public MapLayout For(bool isCop, bool isCaptured, bool isGateOpen)
    {
        string groupOfRobber = isCaptured ? "captured" : "robbers";
        string group = isCop ? "cops" : groupOfRobber;
        bool isGateShut = isCop || isCaptured || !isGateOpen;
        var key = (group, isGateShut);
        if (!mMaps.TryGetValue(key, out MapLayout? groupMap))
        {
            groupMap = map.AsFoundBy(group, isGateShut);
            mMaps[key] = groupMap;
        }
        return groupMap;
    }

    /// <summary>Share of all tasks that must be done before the main gate opens; above 1 if there is no gate.</summary>
    public float ShareToOpenGate => map.Gates.FirstOrDefault(g => g.IsMain)?.Opens ?? 2;

    /// <summary>Returns the object that checks players' steps on one of these maps.</summary>
    public WalkCheck On(MapLayout groupMap)
    {
        if (!mWalkChecks.TryGetValue(groupMap, out WalkCheck? check))
        {
            check = new WalkCheck(groupMap);
            mWalkChecks[groupMap] = check;
        }
        return check;
    }
}
