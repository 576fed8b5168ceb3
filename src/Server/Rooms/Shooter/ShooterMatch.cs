using System.Numerics;
using Protocol;
using Protocol.Rooms;

namespace Server.Rooms.Shooter;

/// <summary>Base class for shooter matches: how they begin and end, and who is in them. Fights, power-ups and areas have classes of their own.</summary>
public abstract class ShooterMatch : Match
{
    protected const string kRoundTimer = "round";

    /// <summary>Distance from the spawn point at which a fighter still counts as being there, in world units.</summary>
    protected const float kSpawnRadius = 3;

    /// <summary>Least number of seconds for which the winners are still shown once all players have asked for another match.</summary>
    const double kMinStageTime = 3;

    /// <summary>Seconds between the end of the round and the display of the winners, if the mode's rules don't give them.</summary>
    const double kDefaultRoundEndTime = 3;
    const string kReplayTimer = Ids.PLAYER_REPLAY_TIMER;

    readonly Action mOnOver;
    readonly List<Fighter> mFighters = [];
    readonly MatchReport mReport;
    readonly FighterMovement mMovement;
    DateTimeOffset mBeganAt;
    DateTimeOffset mFightAt;
    DateTimeOffset mCelebratedAt;
    DateTimeOffset mBotsSharedAt;
    Schedule.Entry? mLeavesStage;
    bool mIsWaitingForScenes;
    bool mIsCelebrated;
    bool mIsLeaving;

    protected ShooterMatch(ActorRoom room, Action onOver) : base(room)
    {
        mOnOver = onOver;
        Rules = room.World.Content.Rules.Read<ShooterRules>();
        Map = Maps.MapLayout.Load(Path.Combine(room.World.Content.Folder, "maps"), room.Plan.Map.ToString());
        Combat = new Combat(this);
        Gifts = new PowerUpPlaces(this);
        PowerUps = new PowerUps(this);
        Areas = new Areas(this);
        HeroSwap = new HeroSwap(this);
        mReport = new MatchReport(this);
        mMovement = new FighterMovement(this);
    }

    public ShooterRules Rules { get; }
    public Maps.MapLayout Map { get; }
    public Combat Combat { get; }

    /// <summary>The power-ups that lie on the map, or will appear there.</summary>
    public PowerUpPlaces Gifts { get; }
    public PowerUps PowerUps { get; }
    public Areas Areas { get; }
    public HeroSwap HeroSwap { get; }
    public IReadOnlyList<Fighter> Fighters => mFighters;
    public DateTimeOffset Now => World.Now;

    /// <summary>True while fighters can hurt each other.</summary>
    public bool IsFighting { get; private set; }
    public bool HasEnded { get; private set; }

    /// <summary>Seconds since the fight began; 0 before.</summary>
    public double SecondsFought => IsFighting || HasEnded ? (Now - mFightAt).TotalSeconds : 0;

    /// <summary>Id of the status whose timer shows how long the round still lasts.</summary>
    protected abstract string RoundStatus { get; }

    /// <summary>
    /// Seconds that each status of the match lasts, by its name. "load" is the longest wait for clients that are still loading, and "replay" the time for which
    /// players can ask for another match.
    /// </summary>
    protected abstract IReadOnlyDictionary<string, double> Lengths { get; }

    /// <summary>Forms the squads, in the order in which they get the map's spawn points.</summary>
    protected abstract IReadOnlyList<SquadPlan> DrawSquads();
    public abstract FeaturesEnabled Features { get; }

    protected abstract int LivesGiven { get; }
    /// <summary>Spawn point of a fighter.</summary>
    /// <param name="squad">Index of the squad.</param>
    /// <param name="member">Index of the fighter in the squad.</param>
    /// <param name="order">Index of the fighter among all of them.</param>
    protected abstract Vector2 StartOf(int squad, int member, int order);

    /// <summary>Called when the fight begins, to start what belongs to the mode, such as the storm or the time limit.</summary>
    protected abstract void FightBegins();
    protected abstract void FightGoesOn();

    /// <summary>Called when a fighter has no health left. Knocks the fighter down if a squad mate can still revive them, and otherwise out.</summary>
    public abstract void Fallen(Fighter victim, Fighter? by, PlayerHealth.Type reason);

    /// <summary>Ends the match if it is decided.</summary>
    public abstract void CheckEnd();

    /// <summary>Ends the match early. The squad that is ahead at that moment wins.</summary>
    protected abstract void BreakOff();

    /// <summary>Rank of a fighter's squad, from 1 for the winner; 0 if the mode doesn't rank squads.</summary>
    protected abstract int PlaceOf(Fighter fighter);

    /// <summary>Number of squads that are ranked; 0 if the mode doesn't rank squads.</summary>
    public virtual int Places => 0;
    protected abstract MatchResult ResultOf(Fighter fighter);

    /// <summary>Adds points to the scores of a fighter and their squad.</summary>
    public void AddScore(Fighter fighter, int points)
    {
        State.Change<ScoreComp>(fighter.Actor, Types.SCORE, s => s.Score += points);
        if (State.Find(Types.SQUAD, fighter.SquadId) is { } squad) State.Change<ScoreComp>(squad, Types.SCORE, s => s.Score += points);
    }

    /// <summary>Gives a fighter lives, or takes some if the number is negative.</summary>
    public void AddLife(Fighter fighter, int lives)
    {
        fighter.Lives = Math.Max(0, fighter.Lives + lives);
        State.Change<Lives>(fighter.Actor, Types.LIVE, l =>
        {
            l.numberOfLives = fighter.Lives;
            l.maxLives = Math.Max(l.maxLives, fighter.Lives);
        });
    }

    public Fighter? Find(string? id)
    {
        foreach (Fighter fighter in mFighters)
            if (fighter.Id == id) return fighter;
        return null;
    }

    public override void Prepare()
    {
        IReadOnlyList<SquadPlan> squads = DrawSquads();
        int order = 0;
        for (int s = 0; s < squads.Count; s++)
        {
            SquadPlan squad = squads[s];
            Actor actor = State.Add(Types.SQUAD, squad.Id);
            State.Set(actor, Types.SQUAD_COMP, new Squad
            {
                Players = [.. squad.Members.Select(m => m.Id)],
                ColorName = squad.Colour,
                AnimalName = squad.Animal,
            });
            State.Set(actor, Types.SCORE, new ScoreComp());
            State.Set(actor, Types.SQUAD_COMP_OWNER, new SquadOwner());
            for (int member = 0; member < squad.Members.Count; member++)
            {
                Equip(squad.Members[member], squad.Id, StartOf(s, member, order));
                order++;
            }
        }
        ShareBots();
        Actor game = Room.Game;
        // All shooter modes send the same id. Clients know the mode from the room.
        string gameId = Ids.TDM_STATUS;
        List<string> ids = [.. squads.Select(s => s.Id)];
        State.Set(game, Types.FEATURES_ENABLED, Features);
        State.Set(game, Types.CONFIG, Configuration());
        // The list of all players with whom the match begins.
        State.Set(game, Types.SQUAD_COMP, new Squad { Players = [.. Room.Players.Select(o => o.Id)] });
        State.Set(game, Types.PUMBLE_WAR, new PumbleWarComp { CurrentMiniGame = gameId, SquadIds = ids, miniGameList = [gameId] });
        State.Set(game, Types.WINNER, new WinnerComp());
        State.Set(game, Types.ELIMINATED_PLAYERS, new EliminatedOrder());
        State.Set(game, Types.OPENED_LOOT_BOXES, new OpenedLootBoxes());
        SetStatus(Ids.PUMBLE_WAR_STATUS, Statuses.PW_SQUAD_REVEAL, Statuses.PW_MINIGAME_INIT);
        SetStatus(RoundStatus, Statuses.TDM_GAME_INIT, Statuses.TDM_ROUND_START);
        Gifts.PlaceAll();
    }

    public override void Begin()
    {
        mBeganAt = Now;
        mIsWaitingForScenes = true;
        foreach (Occupant player in Room.People.Where(o => !o.IsSpectator)) mReport.SendStart(player);
        mReport.ReportStart();
    }

    public override void Step()
    {
        if (mIsWaitingForScenes) WaitForScenes();
        if (mIsCelebrated && !mIsLeaving) LeaveWhenAllWantAnother();
        if (!IsFighting) return;
        if ((Now - mBotsSharedAt).TotalSeconds >= 1) ShareBots();
        Combat.Step();
        Gifts.Step();
        Areas.Step();
        FightGoesOn();
    }

    public override void ReceiveComponent(Occupant sender, Occupant actor, string type, string id, KeyValues data)
    {
        // All components that clients may change here have the id of their fighter.
        if (Find(actor.Id) is not { } fighter || id != actor.Id.Text) return;
        switch (type)
        {
            case Types.PLAYER_ISHIDDEN: Combat.SetHidden(fighter, new PlayerHidden(data).isHidden); break;
            case Types.PLAYER_ISVULNERABLE: Combat.SetVulnerable(fighter, new PlayerVulnerable(data).isVulnerable); break;
            case Types.PLAYER_ISHEALING: PowerUps.HealFromSlot(fighter, new PlayerHealing(data).isHealing); break;
            case Types.EQUIPPED_POWER_UP_INFO: PowerUps.Ask(fighter, new EquippedPowerUpV2(data)); break;
            case Types.BOT_BULLET_FIRE: HitOfAbsent(sender, new BotBulletFire(data)); break;
            case Types.HERO: HeroSwap.Choose(fighter, new Protocol.Rooms.Hero(data).heroAvatarId); break;
            case Types.WIFI_DISCONNECT: State.Set(actor.Actor, type, new WiFiDC(data)); break;
        }
    }

    public override void ReceiveAction(Occupant sender, Occupant actor, string type, KeyValues data)
    {
        if (Find(actor.Id) is not { } fighter) return;
        switch (type)
        {
            case ActionCommandTypes.BULLET_FIRE: Combat.Fire(fighter, sender, data); break;
            case ActionCommandTypes.BULLET_HIT:
                var hit = new BulletHit(data);
                if (Find(hit.vid) is { } victim) Combat.Hit(fighter, victim, hit.WeaponId);
                break;
            case ActionCommandTypes.SWITCH_WEAPON: Combat.TakeWeapon(fighter, slot: data.GetInt("ty")); break;
            case ActionCommandTypes.MOLLY_HIT: Areas.Begin(fighter, "molly", data); break;
            case ActionCommandTypes.TORNADO_HIT: Areas.Begin(fighter, "tornado", data); break;
            case ActionCommandTypes.THROW_GRENADE: PowerUps.Throw(fighter, sender, data); break;
            case ActionCommandTypes.GRENADE_HIT: PowerUps.Explode(fighter, data); break;
            case ActionCommandTypes.EQUIP_POWER_UP when World.TakesTestActions: PowerUps.TakeFromAfar(fighter, placeId: data.GetText("psi") ?? ""); break;
            case ActionCommandTypes.ACTIVATE_POWER_UP when World.TakesTestActions: PowerUps.UseSlot(fighter, slot: data.GetText("si") ?? ""); break;
            case ActionCommandTypes.BROWSE_HEROES: HeroSwap.Prolong(fighter); break;
            default: ReceiveMore(fighter, type, data); break;
        }
    }

    protected virtual void ReceiveMore(Fighter fighter, string type, KeyValues data)
    {
    }

    /// <summary>All shooter modes use this type, despite its name.</summary>
    public override string PlaceType => Types.CAPTURE_THE_FLAG_PLAYER_POSITION;

    public override Vector2 Follow(Occupant sender, Occupant actor, Vector2 from, Vector2 to)
    {
        if (HasEnded || Find(actor.Id) is not { } fighter) return to;
        return mMovement.Follow(fighter, from, to);
    }

    /// <summary>Whether a fighter may appear at a place at the start or after a knock-out.</summary>
    public virtual bool IsStart(Fighter fighter, Vector2 place) => Vector2.Distance(fighter.Start, place) < kSpawnRadius;

    /// <summary>Where a fighter respawns if no client moves the figure.</summary>
    public virtual Vector2 HomeOf(Fighter fighter) => fighter.Start;

    public override void Left(Occupant occupant)
    {
        if (Find(occupant.Id) is not { } fighter) return;
        if (!HasEnded) mReport.Leave(fighter, ResultOf(fighter), PlaceOf(fighter));
        // Players who leave after the end, but before the winners are shown, have played the whole match.
        else if (!mIsCelebrated) mReport.End(fighter, ResultOf(fighter), PlaceOf(fighter), isMvp: false);
        fighter.IsOut = true;
        fighter.Respawn?.Cancel();
        HeroSwap.Withdraw(fighter);
        mFighters.Remove(fighter);
        if (State.Find(Types.SQUAD, fighter.SquadId) is { } squad)
            State.Change<Squad>(squad, Types.SQUAD_COMP, s =>
            {
                s.Players.Remove(fighter.Id);
                if (!s.LeftPlayers.Contains(fighter.Id)) s.LeftPlayers.Add(fighter.Id);
            });
        ShareBots();
        if (HasEnded) return;
        CheckEnd();
        EndForSpectators();
    }

    /// <summary>Ends the match if only spectators are left. Bots run on the players' clients, so they would stand still.</summary>
    void EndForSpectators()
    {
        if (IsFighting && Room.People.Any() && Room.People.All(o => o.IsSpectator)) BreakOff();
    }

    /// <summary>Only fighters who are still in the match are evicted if they do nothing. The others may just watch.</summary>
    public override bool MustAct(Occupant occupant) => IsFighting && Find(occupant.Id) is { IsOut: false };

    /// <summary>During a match, messages reach only the speaker's own squad.</summary>
    public override bool Hears(Occupant reader, Occupant speaker) => reader.SquadId == speaker.SquadId;

    public override void CutOff(Occupant occupant) => ShareBots();

    public override void AttentionChanged(Occupant occupant) => ShareBots();

    public override void CameBack(Occupant occupant)
    {
        ShareBots();
        if (!occupant.IsSpectator) mReport.SendRejoin(occupant);
    }

    public override void CleanUp()
    {
        foreach (string type in new[] { Types.SQUAD, Types.SPAWNER, Types.LEFT_PLAYER })
            foreach (Actor actor in State.All(type)) State.Remove(actor);
        var parts = from actor in State.All(Types.PLAYER).Append(Room.Game)
                    from ofType in actor.Comps
                    from id in ofType.Value.Keys
                    where IsRemovedAfterMatch(actor, ofType.Key, id)
                    select (actor, ofType.Key, id);
        foreach (var (actor, type, id) in parts.ToList()) State.Drop(actor, type, id);
        foreach (Occupant occupant in Room.Occupants) occupant.SquadId = "";
    }

    /// <summary>Whether a component is removed after the match. The statuses of the room and its players stay.</summary>
    bool IsRemovedAfterMatch(Actor actor, string type, string id)
    {
        bool isLastingStatus = type == Types.STATUS && (actor != Room.Game || id == Ids.GAME);
        return MatchParts.Contains(type) && !isLastingStatus;
    }

    /// <summary>Eliminates a fighter who has no lives left, and saves their result so far.</summary>
    protected void PutOut(Fighter fighter)
    {
        fighter.IsOut = true;
        mReport.SaveEliminated(fighter, ResultOf(fighter), PlaceOf(fighter));
    }

    /// <summary>Ends the match. Clients show the result, and then the winners while players can ask for another match.</summary>
    protected void End(string winnerSquad, List<string> ranking, WinnerReason reason)
    {
        if (HasEnded) return;
        HasEnded = true;
        IsFighting = false;
        mFighters.ForEach(HeroSwap.Withdraw);
        State.Set(Room.Game, Types.WINNER, new WinnerComp { WinnerSquadId = winnerSquad, Winners = ranking, WinReason = reason });
        SetStatus(RoundStatus, Statuses.TDM_ROUND_END, Statuses.NONE, kRoundTimer);
        Room.Later.MoveOnAfter(Lengths.GetValueOrDefault(Statuses.TDM_ROUND_END, kDefaultRoundEndTime), Celebrate);
    }

    protected void SetStatus(string id, string current, string next, string timer = "") =>
        State.Set(Room.Game, Types.STATUS, new Status { CurrentStatus = current, NextStatus = next, TimerId = timer }, id);

    /// <summary>Extends the reveal until all clients have opened the scene, but only for a limited time, and not for minimised ones.</summary>
    void WaitForScenes()
    {
        double passed = (Now - mBeganAt).TotalSeconds;
        // Clients load in real time, however fast the room's clock runs.
        double timeout = Lengths["load"] * World.Clock.Speed;
        if (passed < Lengths[Statuses.PW_SQUAD_REVEAL]) return;
        if (passed < timeout && World.SlowClients.WaitOneStep(Room.Scenes)) return;
        mIsWaitingForScenes = false;
        SetStatus(Ids.PUMBLE_WAR_STATUS, Statuses.PW_MINIGAME_INIT, Statuses.PW_IN_MINIGAME);
        Room.Later.MoveOnAfter(Lengths[Statuses.PW_MINIGAME_INIT], Fight);
    }

    void Fight()
    {
        if (HasEnded) return;
        mFightAt = Now;
        // Players couldn't act before the fight, so their time without activity begins now.
        foreach (Occupant occupant in Room.Occupants) occupant.LastSign = Now;
        IsFighting = true;
        Room.StartTimer(Room.Game, kRoundTimer, RoundLength);
        SetStatus(RoundStatus, Statuses.TDM_ROUND_START, Statuses.TDM_ROUND_END, kRoundTimer);
        SetStatus(Ids.PUMBLE_WAR_STATUS, Statuses.PW_IN_MINIGAME, Statuses.PW_SCORE_UPDATE);
        Gifts.Begin();
        FightBegins();
        CheckEnd();
        EndForSpectators();
    }

    protected abstract double RoundLength { get; }

    void Celebrate()
    {
        mIsCelebrated = true;
        Room.EndVisits();
        Fighter? best = mFighters.MaxBy(f => f.Tally.Worth(Rules.Mvp));
        if (best is not null) State.Set(best.Actor, Types.PLAYER_ISMVP, new PlayerMVP { isMVP = true });
        foreach (Fighter fighter in mFighters.ToList()) mReport.End(fighter, ResultOf(fighter), PlaceOf(fighter), isMvp: fighter == best);
        mCelebratedAt = Now;
        LeaveStageAfter(Lengths["replay"]);
        SetStatus(Ids.PUMBLE_WAR_STATUS, Statuses.PW_SCORE_UPDATE, Statuses.PW_GAME_END);
    }

    void LeaveStageAfter(double seconds)
    {
        mLeavesStage?.Cancel();
        Room.StartTimer(Room.Game, kReplayTimer, seconds);
        mLeavesStage = Room.Later.MoveOnAfter(seconds, () =>
        {
            SetStatus(Ids.PUMBLE_WAR_STATUS, Statuses.PW_GAME_END, Statuses.NONE);
            Room.Later.MoveOnAfter(Lengths[Statuses.PW_GAME_END], mOnOver);
        });
    }

    /// <summary>
    /// Ends the display of the winners early if all connected players want another match. The winners are shown for a few seconds in any case.
    /// </summary>
    void LeaveWhenAllWantAnother()
    {
        double passed = (Now - mCelebratedAt).TotalSeconds;
        // The winners are shown this long if all players want another match, and for the length of "replay" otherwise.
        double shortLength = Lengths[Statuses.PW_SCORE_UPDATE];
        double secondsLeft = Math.Max(kMinStageTime, shortLength - passed);
        bool endsSoonAnyway = passed + secondsLeft >= Lengths["replay"];
        if (endsSoonAnyway) return;
        List<Occupant> here = [.. Room.Players.Where(o => o.Visitor is not null)];
        bool allWantAnother = here.Count > 0 && here.TrueForAll(o => o.WantsReplay);
        if (!allWantAnother) return;
        mIsLeaving = true;
        LeaveStageAfter(secondsLeft);
    }

    void Equip(Occupant member, string squadId, Vector2 start)
    {
        member.SquadId = squadId;
        member.IsReady = false;
        var fighter = new Fighter(member, World) { Lives = LivesGiven, Start = start };
        mFighters.Add(fighter);
        FighterParts.Equip(State, fighter, start, Rules);
        if (member.IsBot)
            State.Set(member.Actor, Types.BOT_DIFFICULTY, new BotDifficultyLevel { difficultyLevel = BotLevels.For(this, fighter) });
    }

    /// <summary>Settings for the clients: how long they draw burning ground, in seconds.</summary>
    Config Configuration() => new()
    {
        Stats = { [Config.DAMAGE_OVER_TIME_DURATION] = Rules.Areas["molly"].Life.ToString(System.Globalization.CultureInfo.InvariantCulture) },
    };

    /// <summary>
    /// Chooses the client that runs the bots of each squad, if possible that of a player in the squad. A client that is minimised or doesn't respond is
    /// chosen only if there is no other, since its bots would stand still.
    /// </summary>
    void ShareBots()
    {
        mBotsSharedAt = Now;
        List<Occupant> connected = [.. Room.People.Where(o => !o.IsSpectator && o.Visitor is not null)];
        List<Occupant> responding = connected.FindAll(o => o.IsThere);
        List<Occupant> candidates = responding.Count > 0 ? responding : connected;
        if (candidates.Count == 0) return;
        foreach (Actor squad in State.All(Types.SQUAD))
        {
            string owner = squad.FindOne<SquadOwner>(Types.SQUAD_COMP_OWNER)?.pid ?? "";
            Occupant? current = candidates.Find(o => o.Id.Text == owner);
            Occupant? member = candidates.Find(o => o.SquadId == squad.Id.Text);
            // A player of another squad runs the bots only while nobody of their own squad can.
            bool staysOwner = current is not null && (member is null || current.SquadId == squad.Id.Text);
            if (staysOwner) continue;
            // Squads without a player of their own are spread over the clients.
            uint hash = (uint)squad.Id.Text.GetHashCode(StringComparison.Ordinal);
            Occupant next = member ?? candidates[(int)(hash % candidates.Count)];
            State.Set(squad, Types.SQUAD_COMP_OWNER, new SquadOwner { pid = next.Id });
        }
    }

    /// <summary>Handles a hit by a disconnected player, which is reported by the client that runs the bots of the player's squad.</summary>
    void HitOfAbsent(Occupant sender, BotBulletFire hit)
    {
        if (Find(hit.killerId) is not { } killer || Find(hit.victimId) is not { } victim) return;
        bool isDisconnected = killer.Occupant is { IsBot: false, Visitor: null };
        string? owner = State.Find(Types.SQUAD, killer.SquadId)?.FindOne<SquadOwner>(Types.SQUAD_COMP_OWNER)?.pid;
        if (isDisconnected && owner == sender.Id.Text) Combat.HitOfAbsent(killer, victim);
    }

    /// <summary>Types of the components that belong to a match.</summary>
    static readonly HashSet<string> MatchParts =
    [
        Types.FEATURES_ENABLED, Types.CONFIG, Types.SQUAD_COMP, Types.PUMBLE_WAR, Types.WINNER, Types.ELIMINATED_PLAYERS, Types.OPENED_LOOT_BOXES,
        Types.STATUS, Types.TIMER, Types.STORM, Types.MOLLY_AREA_DAMAGE, Types.TORNADO_AREA_DAMAGE, Types.PLAYER_HEALTH, Types.PLAYER_STATS,
        Types.LIVE, Types.CURRENT_WEAPON, Types.WEAPON, Types.AMMO, Types.SUPER_WEAPON_PROGRESS, Types.BULLET_HIT_RECEIVED,
        Types.PW_PLAYER_KILL_EFFECT, Types.POWER_UP_EQUIPPED, Types.EQUIPPED_POWER_UP_INFO, Types.PLAYER_POWERDATA, Types.PLAYER_ISMVP,
        Types.ELIMINATED, Types.PLAYER_DOWN, Types.PLAYER_ISHIDDEN, Types.PLAYER_ISHEALING, Types.PLAYER_ISVULNERABLE, Types.SCORE,
        Types.RECURRENT_TIMER, Types.TORNADO_FREEZE, Types.DISCONNECTED, Types.WIFI_DISCONNECT,
    ];
}
