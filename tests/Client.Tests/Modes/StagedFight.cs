using Engine;
using PowerUpSlotSystem;
using Protocol.Rooms;
using static Client.Tests.StagedActors;
using Acs = Protocol.Rooms.Acs;

namespace Client.Tests;

/// <summary>Base class for tests of shooter matches.</summary>
/// <remarks>Changes of components have the form (type, id, data). A component without an id has that of its actor, and one without data is removed.</remarks>
public abstract class StagedFight : StagedMatch
{
    protected const string kRed = "sR", kGreen = "sG", kRoundClock = "t";
    const float kSpeed = 5;
    const int kChests = 2, kChestDistance = 6;
    const int kHealth = 1000, kDownHealth = 300, kKillPoints = 10, kAssistPoints = 5;

    /// <summary>The position of a player in this list gives the hero and its level. All are different, so that the tests notice a mix-up.</summary>
    static readonly string[] sFighters = ["Mop", "Ann", "Ben", "Cat", "Dan", "Eve"];

    static State Room => Game.GameData.State!;

    /// <summary>Ids of the eliminated squads in the order in which they were eliminated.</summary>
    static List<string> EliminatedSquads => Room.GetEliminatedPlayers()!.EliminatedPlayers;

    /// <param name="health">Health that the victim has left.</param>
    protected static void Hit(string victim, string by, int health) => ApplyChanges(Changed(Types.PLAYER, victim,
        (Types.BULLET_HIT_RECEIVED, null, new BulletHitReceived { kid = by, updatedHealth = health }),
        (Types.PLAYER_HEALTH, null, new PlayerHealth { health = health, UpdateReason = PlayerHealth.Type.Bullet })));

    /// <param name="by">Name of the attacker; empty for the storm.</param>
    /// <param name="respawns">True if the victim will respawn, false if eliminated.</param>
    protected static void KnockOut(string victim, string by, string helper = "", bool respawns = true,
        PumbleWarPlayerKillEffectStatus effect = PumbleWarPlayerKillEffectStatus.NORMALKILL)
    {
        var stats = CopyStats(victim);
        stats.isKilled = true;
        stats.killStreak = 0;
        // The victim's stats also name the attacker and the helper, and hold the points that these two get for the knock-out.
        stats.killerId = by;
        stats.killScore = kKillPoints;
        stats.assistPlayerId = helper;
        stats.assistScore = helper == "" ? "" : $"{kAssistPoints}";
        stats.totalDeath++;
        var reason = by == "" ? PlayerHealth.Type.None : PlayerHealth.Type.Bullet;
        // As in the room, the respawn timer starts for eliminated players, too.
        var knockout = Changed(Types.PLAYER, victim,
            (Types.PLAYER_HEALTH, null, new PlayerHealth { UpdateReason = reason }),
            (Types.PLAYER_STATS, null, stats),
            (Types.PW_PLAYER_KILL_EFFECT, null, new PumbleWarPlayerKillEffect { opponentPlayerId = by, killEffectStatus = effect }),
            (Types.PLAYER_DOWN, null, null),
            (Types.TIMER, Ids.RESPAWN_TIMER, JustBegun(seconds: 3)));
        List<DiffActor> changes = [knockout];
        if (!respawns)
        {
            changes.Add(Changed(Types.PLAYER, victim, (Types.LIVE, null, new Lives { numberOfLives = 0, maxLives = 1 }),
                (Types.ELIMINATED, null, new EliminatedComp { Eliminated = true })));
            string squad = Room.GetActorPlayer(victim).PlayerIds()!.SquadId;
            bool isMateLeft = Room.GetSquadPlayersById(squad).Exists(mate => mate.Id.Text != victim && mate.GetNumberOfLives() > 0);
            if (!isMateLeft)
            {
                var order = new EliminatedOrder { EliminatedPlayers = [.. EliminatedSquads, squad] };
                changes.Add(Changed(Types.GAME, Ids.GAME, (Types.ELIMINATED_PLAYERS, null, order)));
            }
        }
        if (by != "")
        {
            var attackerStats = CopyStats(by);
            attackerStats.totalKill++;
            attackerStats.killStreak++;
            changes.Add(Changed(Types.PLAYER, by, (Types.PLAYER_STATS, null, attackerStats)));
            changes.AddRange(AddPoints(by, kKillPoints));
        }
        if (helper != "") changes.AddRange(AddPoints(helper, kAssistPoints));
        ApplyChanges([.. changes]);
    }

    protected static void Respawn(string who)
    {
        var stats = CopyStats(who);
        stats.isKilled = false;
        ApplyChanges(Changed(Types.PLAYER, who,
            (Types.TIMER, Ids.RESPAWN_TIMER, null),
            (Types.PLAYER_HEALTH, null, new PlayerHealth { health = kHealth }),
            (Types.PLAYER_STATS, null, stats),
            (Types.TIMER, Ids.RESPAWN_INVINCIBLE_TIMER, JustBegun(seconds: 2))));
    }

    protected static void EndInvincibility(string who) => ApplyChanges(Changed(Types.PLAYER, who, (Types.TIMER, Ids.RESPAWN_INVINCIBLE_TIMER, null)));

    protected static void GoDown(string who) => ApplyChanges(Changed(Types.PLAYER, who, (Types.PLAYER_DOWN, null, new DownComp { isDown = true }),
        (Types.TIMER, Ids.PLAYER_DOWN_TIMER, JustBegun(seconds: 20)),
        (Types.PLAYER_HEALTH, null, new PlayerHealth { health = kDownHealth, UpdateReason = PlayerHealth.Type.Down })));

    protected static void BeginRevival(string who) =>
        ApplyChanges(Changed(Types.PLAYER, who, (Types.TIMER, Ids.PLAYER_REVIVE_TIMER, new Acs.Timer { TimeLeft = 2_000, TimeFull = 4_000 })));

    protected static void GetUp(string who) => ApplyChanges(Changed(Types.PLAYER, who,
        (Types.PLAYER_DOWN, null, null), (Types.TIMER, Ids.PLAYER_DOWN_TIMER, null), (Types.TIMER, Ids.PLAYER_REVIVE_TIMER, null),
        (Types.PLAYER_HEALTH, null, new PlayerHealth { health = kHealth / 2, UpdateReason = PlayerHealth.Type.Revive })));

    protected static void SetClock(int seconds) => Change(Types.GAME, Ids.GAME, Types.TIMER, TimeLeft(seconds), kRoundClock);

    /// <summary>Creates a timer that has just begun. One that still has its full length would count as not started.</summary>
    static Acs.Timer JustBegun(int seconds) => new() { TimeLeft = 1000 * seconds, TimeFull = 1000 * seconds + 100 };

    static Acs.Timer TimeLeft(int seconds) => new() { TimeLeft = 1000 * seconds, TimeFull = 500_000 };

    protected static void Score(string who, int points) => ApplyChanges([.. AddPoints(who, points)]);

    /// <summary>Moves the player. The room sends positions in thousandths of a unit.</summary>
    protected static void StandAt(string who, float x, float y) => ApplyChanges(Changed(Types.PLAYER, who,
        (Types.CAPTURE_THE_FLAG_PLAYER_POSITION, null, new PWPlayerPosition { x = (int)(1000 * x), y = (int)(1000 * y) })));

    /// <summary>Puts a power-up into the player's hand, as in team matches. An empty id takes it away.</summary>
    /// <param name="seconds">How long the power-up works from now on; 0 if the player hasn't used it yet.</param>
    protected static void GivePowerUp(string who, string powerUp, int seconds = 0)
    {
        const int kMagazines = 2;
        List<(string, string?, CompData?)> changes = [(Types.POWER_UP_EQUIPPED, null, new PowerUpEquipped { isPowerUpEquipped = powerUp != "" })];
        if (seconds > 0)
        {
            changes.Add((Types.TIMER, Ids.PLAYER_POWER_UP_TIMER, new Acs.Timer { TimeLeft = 1000 * seconds, TimeFull = 1000 * seconds }));
            changes.Add((Types.PLAYER_POWERDATA, null, new PowerUpData { speedLevel = 2 * kSpeed, ammoCount = kMagazines }));
        }
        changes.Add((Types.EQUIPPED_POWER_UP_INFO, null,
            new EquippedPowerUpV2 { powerUpType = powerUp, isActivationNeeded = true, isActivated = seconds > 0 }));
        if (powerUp == "" && Room.FindOne(Types.PLAYER, who).FindOneComp(Types.TIMER, Ids.PLAYER_POWER_UP_TIMER) is not null)
            changes.Add((Types.TIMER, Ids.PLAYER_POWER_UP_TIMER, null));
        ApplyChanges(Changed(Types.PLAYER, who, [.. changes]));
    }

    /// <summary>Gives the player a power-up of a battle royale, which goes into its slot at once and isn't held in the hand.</summary>
    protected static void FillSlot(string who, string powerUp)
    {
        Change(Types.PLAYER, who, Types.EQUIPPED_POWER_UP_INFO, new EquippedPowerUpV2 { powerUpType = powerUp, isActivated = true });
        Change(Types.PLAYER, who, Types.EQUIPPED_POWER_UP_INFO, new EquippedPowerUpV2());
    }

    /// <summary>Lets the player shoot in this direction. The room sends it in thousandths.</summary>
    protected static void Shoot(string who, float x, float y)
    {
        bool facesRight = x > 0;
        Game.SFS.OnServerResponse(AcsContract.BULLET_FIRE,
            new WeaponAnimation { playerId = who, aimx = (int)(1000 * x), aimy = (int)(1000 * y), ifr = facesRight }.ToSFS());
    }

    /// <summary>Removes the player from the match for good and adds them to those who have left.</summary>
    protected static void Leave(string who)
    {
        var left = new Actor { Type = Types.LEFT_PLAYER, Id = new(who) };
        foreach (var (type, parts) in Room.FindOne(Types.PLAYER, who)!.Comps)
            foreach (var (id, part) in parts) Give(left, type, part.Data!, id);
        StateHelper.UpdateStateWithDiff(Room, new DiffState { NewActors = [left] }, Game.AcsEventsSystem);
        Vanish(Types.PLAYER, who);
    }

    /// <param name="slot">0 for the gun, 1 for the super weapon.</param>
    /// <param name="charge">Charge of the super weapon, in percent.</param>
    protected static void TakeWeapon(string who, int slot, float charge)
    {
        int hero = Array.IndexOf(sFighters, who) + 1;
        ApplyChanges(Changed(Types.PLAYER, who, (Types.CURRENT_WEAPON, null, new CurrentWeapon($"WPN-{hero}-{slot + 1}", slot)),
            (Types.SUPER_WEAPON_PROGRESS, null, new SuperWeaponProgress($"WPN-{hero}-2", requiredPower: 100) { CurrentPower = charge })));
    }

    static IEnumerable<DiffActor> AddPoints(string who, int points)
    {
        var player = Room.GetActorPlayer(who)!;
        string squad = player.PlayerIds()!.SquadId;
        yield return Changed(Types.PLAYER, who, (Types.SCORE, null, new ScoreComp { Score = player.GetScore() + points }));
        yield return Changed(Types.SQUAD, squad, (Types.SCORE, null, new ScoreComp { Score = Room.FindOne(Types.SQUAD, squad).ScoreSquad() + points }));
    }

    static PlayerStats CopyStats(string who) => new(Room.GetActorPlayer(who).GetPlayerStats()!.ToSFS());

    /// <summary>Shows who plays with whom until all players are ready.</summary>
    protected void MeetTheOthers()
    {
        var revealScreen = MatchFamilies.Current!.RevealScreen!;
        Step("sees who plays with whom", () => UIManager.Instance.QueuePush(revealScreen));
        RecordAfter(2, 2);
        Step("all are ready", () => ((IRevealScreen)UIManager.Instance.GetScreen(revealScreen)!).ResumeTimeLine());
        RecordAfter(4);
    }

    /// <param name="winner">Id of the squad; empty for a draw.</param>
    protected void EndWith(string winner)
    {
        string round = Game.IsBRGameMode() ? Ids.BR_STATUS : Ids.TDM_STATUS;
        // The winner comes first, then the eliminated squads, beginning with the one that was eliminated last.
        var squads = Room.Game().FindOne<PumbleWarComp>(Types.PUMBLE_WAR)!.SquadIds
            .OrderByDescending(squad => squad == winner)
            .ThenByDescending(squad => EliminatedSquads.IndexOf(squad));
        Step("the match is over", () => ApplyChanges(Changed(Types.GAME, Ids.GAME,
            (Types.WINNER, null, new WinnerComp { WinnerSquadId = winner, Winners = [.. squads] }),
            (Types.STATUS, round, new Status { CurrentStatus = Statuses.TDM_ROUND_END, TimerId = kRoundClock }))));
        if (Room.GetSquadPlayersById(winner).FirstOrDefault() is { } best) Change(Types.PLAYER, best.Id, Types.PLAYER_ISMVP, new PlayerMVP { isMVP = true });
        var cheers = new Status { CurrentStatus = Statuses.PW_SCORE_UPDATE };
        Step("the winners are cheered", () => Change(Types.GAME, Ids.GAME, Types.STATUS, cheers, Ids.PUMBLE_WAR_STATUS), seconds: 2);
        RecordAfter(4);
    }

    protected static void ShowResults()
    {
        (string Name, int Kills, int Deaths)[] players = [("Mop", 5, 4), ("Ann", 6, 3), ("Ben", 7, 2), ("Cat", 8, 1)];
        foreach (var (name, kills, deaths) in players)
            Change(Types.PLAYER, name, Types.PLAYER_STATS, new PlayerStats { totalKill = kills, totalDeath = deaths });
        // Without rewards, the screen shows the list of players at once.
        Game.OnMatchEndResponse(new() { statusCode = Api.ErrorCode.UnknownError });
        TDMGameEndStatsScreen.Open(GAME_END.LOST, players.ToDictionary(player => player.Name, player => player.Kills));
    }

    /// <summary>The local player's team or role.</summary>
    protected enum Seat { Blue, Red, Alone, Watching }

    static List<(string Squad, string[] Players)> SquadsOf(bool isRoyale, Seat seat) => (isRoyale, seat) switch
    {
        (_, Seat.Alone) => [(Ids.SQUADB, ["Mop"]), (kRed, ["Ann"]), (kGreen, ["Ben"])],
        (_, Seat.Watching) => [(Ids.SQUADB, ["Ann", "Dan"]), (kRed, ["Ben", "Cat"])],
        (_, Seat.Red) => [(Ids.SQUADB, ["Ben", "Cat"]), (kRed, ["Mop", "Ann"])],
        (true, _) => [(Ids.SQUADB, ["Mop", "Ann"]), (kRed, ["Ben", "Cat"]), (kGreen, ["Dan", "Eve"])],
        _ => [(Ids.SQUADB, ["Mop", "Ann"]), (kRed, ["Ben", "Cat"])],
    };

    /// <param name="journal">Name of the file that records the test; null if the test records nothing.</param>
    /// <param name="meanwhile">Changes the room before the scene opens, for players who come late or reconnect.</param>
    protected void Enter(string mode, string? journal, Seat seat = Seat.Blue, Action? meanwhile = null)
    {
        Game.GetMyProfile().OstraEngineShortId = "Mop";
        ReadHeroes();
        bool isRoyale = mode == GeneralSettings.QVBRId;
        var squads = SquadsOf(isRoyale, seat);
        string round = isRoyale ? Ids.BR_STATUS : Ids.TDM_STATUS;
        Game.GameData.State = new State();
        var game = Add(Types.GAME, Ids.GAME);
        Give(game, Types.GENERAL_SETTINGS, new GeneralSettings { mode = mode, map = GeneralSettings.MumbaiMapId, refreshRate = 10, code = "PIE" });
        Give(game, Types.FEATURES_ENABLED, new FeaturesEnabled { IsLivesEnabled = isRoyale, IsHeroSwapEnabled = !isRoyale });
        Give(game, Types.CONFIG, new Config());
        Give(game, Types.PUMBLE_WAR,
            new PumbleWarComp { CurrentMiniGame = round, SquadIds = squads.ConvertAll(squad => squad.Squad), miniGameList = [round] });
        Give(game, Types.SQUAD_COMP, new Squad { Players = [.. squads.SelectMany(squad => squad.Players)] });
        Give(game, Types.STORM, new StormComp { StartingRadius = 100 });
        foreach (string clock in (string[])[Ids.STORM_WAVE_TIMER, Ids.STORM_COOLDOWN_TIMER]) Give(game, Types.TIMER, new Acs.Timer(), clock);
        Give(game, Types.WINNER, new WinnerComp());
        Give(game, Types.ELIMINATED_PLAYERS, new EliminatedOrder());
        Give(game, Types.OPENED_LOOT_BOXES, new OpenedLootBoxes());
        Give(game, Types.STATUS, new Status { CurrentStatus = Statuses.PW_IN_MINIGAME }, Ids.PUMBLE_WAR_STATUS);
        Give(game, Types.STATUS, new Status { CurrentStatus = Statuses.TDM_ROUND_START, TimerId = kRoundClock }, round);
        Give(game, Types.TIMER, TimeLeft(seconds: 401), kRoundClock);
        foreach (var (squad, players) in squads) AddSquad(squad, players);
        if (seat == Seat.Watching)
        {
            var me = Add(Types.SPECTATOR, "Mop");
            Give(me, Types.AVATAR, new Acs.Avatar { Name = "Mop" });
        }
        Game.GameData.State.ReComputeCache("Mop");
        meanwhile?.Invoke();
        Open("py_scene", () => PWGameManager.Instance is { isReady: true }, journal,
            () =>
            {
                PWGameManager.Instance!.mainPlayer?.InputController.Walking.Speed = kSpeed;
                // Creates only parts of a battle royale's map, since loading all of it would take too long.
                if (!isRoyale) return;
                foreach (string part in (string[])["Storm", "LootDrops"]) Content.Get<Template>(part)!.Make();
                for (int chest = 1; chest <= kChests; chest++)
                {
                    var box = Content.Get<Template>("LootBox")!.Make();
                    box.Position = new(kChestDistance, chest * kChestDistance);
                    box.Get<LootBoxZone>()!.Initialise($"{chest}");
                }
            });
    }

    static void AddSquad(string id, params string[] players)
    {
        var squad = Add(Types.SQUAD, id);
        Give(squad, Types.SQUAD_COMP, new Squad { Players = [.. players], AnimalName = id, ColorName = id });
        Give(squad, Types.SCORE, new ScoreComp());
        Give(squad, Types.SQUAD_COMP_OWNER, new SquadOwner());
        // Each client shows its own team in blue, whichever squad that is.
        Give(squad, Types.TEAM_DEATH_MATCH_DETAILS, new PumbleWarTDMDetails { isMyTeamBlue = true, firstWinAlertPercent = 50, secondWinAlertPercent = 80 });
        foreach (string name in players) AddFighter(name, id);
    }

    static Hero HeroOf(int number) => new() { heroAvatarId = $"IGS-{number}-{number}", health = kHealth, speed = kSpeed, level = number + 1 };

    /// <summary>Gives the player the hero and the weapons of another player, as if they had chosen another hero while they were knocked out.</summary>
    protected static void ChangeHero(string who, string like)
    {
        int number = Array.IndexOf(sFighters, like) + 1;
        ApplyChanges(Changed(Types.PLAYER, who, (Types.HERO, null, HeroOf(number)),
            (Types.WEAPON, "0", new HeroWeapon { Id = $"WPN-{number}-1" }), (Types.WEAPON, "1", new HeroWeapon { Id = $"WPN-{number}-2" }),
            (Types.CURRENT_WEAPON, null, new CurrentWeapon($"WPN-{number}-1", slot: 0)),
            (Types.SUPER_WEAPON_PROGRESS, null, new SuperWeaponProgress($"WPN-{number}-2", requiredPower: 100))));
    }

    static void AddFighter(string name, string squad)
    {
        int number = Array.IndexOf(sFighters, name) + 1;
        var fighter = Add(Types.PLAYER, name);
        Give(fighter, Types.PLAYER_IDS, new PlayerIds { SEId = name, SquadId = squad });
        Give(fighter, Types.AVATAR, new Acs.Avatar { Name = name });
        Give(fighter, Types.HERO, HeroOf(number));
        Give(fighter, Types.PLAYER_HEALTH, new PlayerHealth { health = kHealth });
        for (int slot = 0; slot < 2; slot++)
        {
            Give(fighter, Types.WEAPON, new HeroWeapon { Id = $"WPN-{number}-{slot + 1}" }, $"{slot}");
            Give(fighter, Types.AMMO, new Ammo(current: 10, max: 10), $"{slot}");
        }
        Give(fighter, Types.CURRENT_WEAPON, new CurrentWeapon($"WPN-{number}-1", slot: 0));
        Give(fighter, Types.SUPER_WEAPON_PROGRESS, new SuperWeaponProgress($"WPN-{number}-2", requiredPower: 100));
        Give(fighter, Types.LIVE, new Lives { numberOfLives = 1, maxLives = 1 });
        (string Type, CompData Part)[] parts =
        [
            (Types.CAPTURE_THE_FLAG_PLAYER_POSITION, new PWPlayerPosition()), (Types.PLAYER_STATS, new PlayerStats()), (Types.SCORE, new ScoreComp()),
            (Types.PLAYER_ISMVP, new PlayerMVP()), (Types.ELIMINATED, new EliminatedComp()), (Types.PLAYER_ISHIDDEN, new PlayerHidden()),
            (Types.PLAYER_ISHEALING, new PlayerHealing()), (Types.PLAYER_ISVULNERABLE, new PlayerVulnerable()),
            (Types.BULLET_HIT_RECEIVED, new BulletHitReceived()), (Types.PW_PLAYER_KILL_EFFECT, new PumbleWarPlayerKillEffect()),
            (Types.POWER_UP_EQUIPPED, new PowerUpEquipped()), (Types.EQUIPPED_POWER_UP_INFO, new EquippedPowerUpV2()),
            (Types.PLAYER_POWERDATA, new PowerUpData()),
        ];
        foreach (var (type, part) in parts) Give(fighter, type, part);
        string[] vectors =
        [
            Ids.PROJECTILE_WEAPON_TRANSFORM_LOCALSCALE, Ids.CURRENT_AIM, Ids.TARGET_CURRENT_DIRECTION, Ids.ORIENTATION2D,
            Ids.TOP_DOWN_CONTROLLER_CURRENT_MOVEMENT,
        ];
        foreach (string id in vectors) Give(fighter, Types.VECT2, new SFSVect2(), id);
    }
}
