using System.Numerics;
using Protocol;
using Protocol.Rooms;

namespace Server.Rooms.Shooter;

/// <summary>Burning ground and tornados, which hurt other squads as long as they last.</summary>
public sealed class Areas(ShooterMatch match)
{
    readonly List<Area> mAreas = [];
    int mNextId = 1;

    RoomState State => match.State;

    /// <summary>Starts an area where a bullet of the owner's super weapon has landed, if that weapon leaves any.</summary>
    public void Begin(Fighter owner, string kind, KeyValues data)
    {
        ShooterRules.AreaRules rules = match.Rules.Areas[kind];
        int x = data.GetInt("x"), y = data.GetInt("y");
        var at = new Vector2(Thousandths.ToUnits(x), Thousandths.ToUnits(y));
        // Only some super weapons leave areas: one for each bullet, and only within their range.
        bool leavesArea = owner.Hero.HasSuperWeapon && rules.Weapons.Contains(owner.Hero.SuperWeapon.Id);
        if (!match.IsFighting || !leavesArea || owner.SuperLandings <= 0) return;
        if (!match.Combat.Reaches(owner, owner.Hero.SuperWeapon, at)) return;
        owner.SuperLandings--;
        // Like the position, the radius is sent in thousandths.
        int radius = (int)(rules.Radius * 1000);
        AreaDamage component = kind == "molly" ? new MollyAreaDamage(x, y, radius, owner.Id) : new TornadoAreaDamage(x, y, radius, owner.Id);
        var area = new Area(owner, rules, component, "a" + mNextId) { NextTick = match.Now };
        mNextId++;
        mAreas.Add(area);
        State.Set(match.Room.Game, component.Type, component, area.Id);
        match.Room.Later.After(rules.Life, () => End(area));
    }

    public void Step()
    {
        foreach (Area area in mAreas.ToList())
        {
            int ticks = 0;
            while (match.Now >= area.NextTick)
            {
                area.NextTick += TimeSpan.FromSeconds(area.Rules.Tick);
                ticks++;
            }
            if (ticks == 0) continue;
            foreach (Fighter fighter in match.Fighters.ToList())
            {
                bool isHurt = fighter.CanAct && fighter.SquadId != area.Owner.SquadId && area.Data.IsInside(fighter.Position);
                if (isHurt)
                {
                    Mark(area, fighter);
                    match.Combat.Hurt(fighter, area.Damage * ticks, area.Owner, PlayerHealth.Type.Fire, isSuper: true);
                }
                else if (area.Marked.Contains(fighter)) Unmark(area, fighter);
            }
        }
    }

    void End(Area area)
    {
        if (!mAreas.Remove(area)) return;
        foreach (Fighter fighter in area.Marked.ToList()) Unmark(area, fighter);
        State.Drop(match.Room.Game, area.Data.Type, area.Id);
    }

    /// <summary>Adds the components by which the clients know that the fighter is in the area.</summary>
    void Mark(Area area, Fighter fighter)
    {
        if (!area.Marked.Add(fighter)) return;
        match.Room.StartTimer(fighter.Actor, area.Rules.Timer, area.Rules.Life);
        if (area.Rules.Mark == Types.TORNADO_FREEZE)
        {
            State.Set(fighter.Actor, Types.TORNADO_FREEZE, new TornadoFreeze { IsFrozen = true });
            return;
        }
        int interval = (int)(area.Rules.Tick * 1000);
        int ticks = (int)(area.Rules.Life / area.Rules.Tick);
        State.Set(fighter.Actor, Types.RECURRENT_TIMER, new RecurrentTimer(time: interval, timeLeft: interval, ticks, area.Id));
    }

    void Unmark(Area area, Fighter fighter)
    {
        area.Marked.Remove(fighter);
        // All areas of a kind share one mark.
        if (mAreas.Exists(a => a != area && a.Rules == area.Rules && a.Marked.Contains(fighter))) return;
        State.Drop(fighter.Actor, Types.TIMER, area.Rules.Timer);
        State.Drop(fighter.Actor, area.Rules.Mark);
    }

    /// <summary>An area and the fighters in it.</summary>
    sealed record Area(Fighter Owner, ShooterRules.AreaRules Rules, AreaDamage Data, string Id)
    {
        /// <summary>Damage of each tick. It is fixed from the start, since the owner may respawn as another hero meanwhile.</summary>
        public int Damage { get; } = (int)MathF.Round(Rules.Damage * Owner.Hero.SuperWeapon.Strength);
        public HashSet<Fighter> Marked { get; } = [];
        public DateTimeOffset NextTick { get; set; }
    }
}
