using System.Numerics;
using Protocol.Rooms;

namespace Server.Rooms.Shooter;

/// <summary>Fighters who are down: they can only crawl, and lose a life unless a squad mate revives them in time.</summary>
public sealed class Rescue(RoyaleMatch match, RoyaleRules.DownRules rules)
{
    readonly Dictionary<Fighter, Fall> mDown = [];

    RoomState State => match.State;

    public Fighter? DownedBy(Fighter victim) => mDown.GetValueOrDefault(victim)?.By;

    public void KnockDown(Fighter victim, Fighter? by)
    {
        victim.IsDown = true;
        victim.Health = rules.Health;
        victim.HealsPerSecond = 0;
        match.PowerUps.End(victim);
        mDown[victim] = new Fall { By = by, OutAt = match.Now + TimeSpan.FromSeconds(rules.BleedsOut) };
        State.Set(victim.Actor, Types.PLAYER_DOWN, new DownComp { isDown = true });
        match.Room.StartTimer(victim.Actor, Ids.PLAYER_DOWN_TIMER, rules.BleedsOut);
        State.Set(victim.Actor, Types.PLAYER_HEALTH, new PlayerHealth { health = victim.Health, UpdateReason = PlayerHealth.Type.Down });
    }

    /// <summary>Starts to revive a squad mate.</summary>
    public void Help(Fighter helper, Fighter victim)
    {
        if (!match.IsFighting || !helper.CanAct || helper.SquadId != victim.SquadId) return;
        if (!mDown.TryGetValue(victim, out Fall? fall) || fall.Helper is not null || !IsNear(helper, victim)) return;
        fall.Helper = helper;
        fall.UpAt = match.Now + TimeSpan.FromSeconds(rules.ReviveSeconds);
        match.Room.StartTimer(victim.Actor, Ids.PLAYER_REVIVE_TIMER, rules.ReviveSeconds);
    }

    public void Step()
    {
        foreach (var (victim, fall) in mDown.ToList())
        {
            if (fall.Helper is { } helper) Revive(victim, fall, helper);
            else if (match.Now >= fall.OutAt)
            {
                // Also calls Forget, which removes the victim from mDown.
                match.TakeLife(victim, fall.By, PlayerHealth.Type.None);
                match.CheckEnd();
            }
        }
    }

    /// <summary>Lets a fighter stand up once the revival has lasted long enough. Breaks it off if the helper has moved away or can't act any more.</summary>
    void Revive(Fighter victim, Fall fall, Fighter helper)
    {
        if (!helper.CanAct || !IsNear(helper, victim))
        {
            fall.Helper = null;
            State.Drop(victim.Actor, Types.TIMER, Ids.PLAYER_REVIVE_TIMER);
        }
        else if (match.Now >= fall.UpAt) StandUp(victim, helper);
    }

    /// <summary>Ends a fighter's time of being down. Does nothing if the fighter isn't down.</summary>
    public void Forget(Fighter victim)
    {
        if (!mDown.Remove(victim)) return;
        victim.IsDown = false;
        State.Drop(victim.Actor, Types.PLAYER_DOWN);
        State.Drop(victim.Actor, Types.TIMER, Ids.PLAYER_DOWN_TIMER);
        State.Drop(victim.Actor, Types.TIMER, Ids.PLAYER_REVIVE_TIMER);
    }

    void StandUp(Fighter victim, Fighter helper)
    {
        Forget(victim);
        helper.Tally.Revives++;
        victim.Tally.TimesRevived++;
        victim.Health = Math.Max(1, (int)(victim.MaxHealth * rules.HealthAfter));
        State.Set(victim.Actor, Types.PLAYER_HEALTH, new PlayerHealth { health = victim.Health, UpdateReason = PlayerHealth.Type.Revive });
        match.Combat.MakeInvincible(victim, rules.Invincible, Ids.INVINCIBLE_TIMER);
    }

    /// <summary>
    /// Whether the helper is near enough to revive the victim. Only half of the usual tolerance for delayed positions is added. With all of it, players could
    /// revive from far outside the ring that they see.
    /// </summary>
    bool IsNear(Fighter helper, Fighter victim) =>
        Vector2.Distance(helper.Position, victim.Position) <= rules.ReviveDistance + match.Rules.Hits.ReachTolerance / 2;

    /// <summary>Who has knocked a fighter down, who is reviving the fighter, and when the fighter loses a life or stands up again.</summary>
    sealed class Fall
    {
        public Fighter? By { get; init; }
        public DateTimeOffset OutAt { get; init; }
        public Fighter? Helper { get; set; }
        public DateTimeOffset UpAt { get; set; }
    }
}
