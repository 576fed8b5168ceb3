using Client;
using MainGame.Scripts.Game;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>What the tasks of bots need to know about the map and other characters.</summary>
static class BotSenses
{
    public static readonly Layers Walls = Layers.Of("World");
    /// <summary>Walls, and the fence around the map, which only ghosts can reach. Low obstacles, over which bullets fly, aren't included.</summary>
    public static readonly Layers Obstacles = Layers.Of("World", "Obstacles");

    static MapView? sMap;

    public static Maps.MapLayout? Map
    {
        get
        {
            if (!sMap.IsAlive()) sMap = Scenes.Find<MapView>();
            return sMap?.Layout;
        }
    }

    /// <summary>Called at the end of a match. Drops references that would keep the whole match in memory.</summary>
    public static void Forget()
    {
        sMap = null;
        NodeSetNearestLoot.Forget();
    }

    /// <summary>Returns the direction with a length of 1. Zero stays zero.</summary>
    public static Vector2 Unit(Vector2 direction) => direction == Vector2.Zero ? direction : Vector2.Normalize(direction);

    /// <summary>
    /// Returns the nearest point that is inside the safe zone of a team match, with a margin to its edge. Before there is a zone, returns the point itself.
    /// </summary>
    public static Vector2 InsideClosingBox(Vector2 point, float margin)
    {
        if (CircleOfDeath.Instance?.safeZone is not { } box) return point;
        var lowest = new Vector2(box.X + margin, box.Y + margin);
        var highest = new Vector2(box.X + box.Width - margin, box.Y + box.Height - margin);
        return Vector2.Clamp(point, lowest, highest);
    }

    extension(PWInputController controls)
    {
        /// <summary>The character's actor, as it is now in the room's state; null if the room doesn't have it.</summary>
        public Actor? Actor => GameManager.GetInstance().GameData.State.GetActorPlayer(controls.playerID);

        /// <summary>True if the character takes part in the fight: it is neither knocked out nor a ghost.</summary>
        public bool IsInPlay => controls.PlayerHealth is { Enabled: true, Node.IsActive: true } && controls.Character.Condition != CharacterCondition.Dead;

        public bool IsAllyOf(PWInputController other) => controls.Player.ArePlayerAllies(other.Player);
    }
}
