using Engine;
using Protocol.Rooms;
using static Client.Tests.StagedActors;
using Acs = Protocol.Rooms.Acs;

namespace Client.Tests;

public sealed class FightJournalTests : StagedMatch
{
    const float kSpeed = 5;
    const string kRed = "sR", kRoundClock = "t";

    [Theory]
    [InlineData(GeneralSettings.QVTDMId, "teams")]
    [InlineData(GeneralSettings.QVBRId, "royale")]
    public void A_fight_is_fought(string mode, string journal)
    {
        // what the gun waits for stands under his feet
        (Game.ProfileManager.isUserModifiedControls, Game.ProfileManager.isWeaponTextAssistEnabled) = (true, true);
        Enter(mode, journal);
        Pass(1);
        See("a second is gone", () => Change(Types.GAME, Ids.GAME, Types.TIMER, new Acs.Timer { TimeLeft = 94_000, TimeFull = 180_000 }, kRoundClock));
        Hold("W", "A", "S", "D");
        See("shoots to the right", () => Hand.Tap(new System.Numerics.Vector2(1300, 540)), 0.3f);
        See("reloads", () => InputQueue.Post(new(InputKind.KeyDown, Text: "R")), 0.4f);
        Pass(0.4f, 0.4f, 3);
        Press("Q", "1", "2", "3", "Space", "Tab", "Tab", "T", "T");
        if (mode == GeneralSettings.QVBRId) WalkFromStorm();
        else UseGifts();
        See("is hit", () => Change(Types.PLAYER, "Mop", Types.PLAYER_HEALTH, new PlayerHealth { health = 400 }));
        See("Ann is hit", () => Change(Types.PLAYER, "Ann", Types.PLAYER_HEALTH, new PlayerHealth { health = 400 }));
        See("the reds score", () => Change(Types.SQUAD, kRed, Types.SCORE, new ScoreComp { Score = 30 }));
        See("Ben hides", () => Change(Types.PLAYER, "Ben", Types.PLAYER_ISHIDDEN, new PlayerHidden { isHidden = true }));
        See("hides", () => Change(Types.PLAYER, "Mop", Types.PLAYER_ISHIDDEN, new PlayerHidden { isHidden = true }));
        See("both come out again", () =>
        {
            foreach (string name in (string[])["Mop", "Ben"]) Change(Types.PLAYER, name, Types.PLAYER_ISHIDDEN, new PlayerHidden());
        });
        See("Ben is out", () => Fall("Ben", "Mop"), 2);
        See("Ben is back", () => ComeBack("Ben"), 2);
        See("is out", () => Fall("Mop", "Cat"), 2);
        See("is back", () => ComeBack("Mop"), 2);
        See("shoots again", () => Hand.Tap(new System.Numerics.Vector2(1300, 540)), 0.3f);
        Press("R");
        Pass(3);
        See("is out again", () => Fall("Mop", "Ben"), 2);
        See("reads who was how good", ShowResults, 3);
        Close();
    }

    /// <summary>The second circle lies on the other side.</summary>
    void WalkFromStorm()
    {
        foreach (int middle in (int[])[30, -30])
        {
            See($"the storm will spare what lies around {middle}", () =>
            {
                Change(Types.GAME, Ids.GAME, Types.STORM, new StormComp { StartingRadius = 60, Speed = 5, CenterX = middle * 1000, TotalWaves = 3 });
                Run(blows: 9, rests: 0);
            });
            See("it rests", () => Run(blows: 0, rests: 9));
        }

        static void Run(int blows, int rests)
        {
            foreach (var (clock, left) in ((string, int)[])[(Ids.STORM_WAVE_TIMER, blows), (Ids.STORM_COOLDOWN_TIMER, rests)])
                Change(Types.GAME, Ids.GAME, Types.TIMER, new Acs.Timer { TimeLeft = 1000 * left, TimeFull = 10_000 }, clock);
        }
    }

    /// <summary>A grenade is aimed as long as its key is held, also the second one.</summary>
    void UseGifts()
    {
        foreach (string gift in (string[])[Powerup.GRENADE, Powerup.HEALTH, Powerup.GRENADE])
        {
            See($"finds gift {gift}", () => Hand(gift, isThere: true));
            See("holds E", () => InputQueue.Post(new(InputKind.KeyDown, Text: "E")), 0.4f);
            See("lets go", () => InputQueue.Post(new(InputKind.KeyUp, Text: "E")));
            See("has used it", () => Hand(gift, isThere: false));
        }

        static void Hand(string gift, bool isThere)
        {
            Change(Types.PLAYER, "Mop", Types.POWER_UP_EQUIPPED, new PowerUpEquipped { isPowerUpEquipped = isThere });
            Change(Types.PLAYER, "Mop", Types.EQUIPPED_POWER_UP_INFO, new EquippedPowerUpV2 { powerUpType = isThere ? gift : "", isActivationNeeded = true });
        }
    }

    static void ShowResults()
    {
        string[] players = ["Mop", "Ann", "Ben", "Cat"];
        for (int i = 0; i < players.Length; i++)
            Change(Types.PLAYER, players[i], Types.PLAYER_STATS, new PlayerStats { totalKill = 5 + i, totalDeath = 4 - i });
        Game.OnMatchEndResponse(new() { statusCode = Api.ErrorCode.UnknownError });
        TDMGameEndStatsScreen.Open(GAME_END.LOST, players.ToDictionary(name => name, name => Array.IndexOf(players, name) + 5));
    }

    static void Fall(string who, string by)
    {
        Change(Types.PLAYER, who, Types.PLAYER_HEALTH, new PlayerHealth());
        Change(Types.PLAYER, who, Types.PLAYER_STATS, new PlayerStats { isKilled = true, killerId = by, totalDeath = 1 });
    }

    static void ComeBack(string who)
    {
        Change(Types.PLAYER, who, Types.PLAYER_STATS, new PlayerStats { totalDeath = 1 });
        Change(Types.PLAYER, who, Types.PLAYER_HEALTH, new PlayerHealth { health = 1000 });
    }

    void Enter(string mode, string journal)
    {
        Game.GetMyProfile().OstraEngineShortId = "Mop";
        ReadHeroes();
        string round = mode == GeneralSettings.QVBRId ? Ids.BR_STATUS : Ids.TDM_STATUS;
        Game.GameData.State = new State();
        var game = Add(Types.GAME, Ids.GAME);
        Give(game, Types.GENERAL_SETTINGS, new GeneralSettings { mode = mode, map = GeneralSettings.MumbaiMapId, refreshRate = 10 });
        Give(game, Types.FEATURES_ENABLED, new FeaturesEnabled());
        Give(game, Types.CONFIG, new Config());
        Give(game, Types.PUMBLE_WAR, new PumbleWarComp { CurrentMiniGame = round, SquadIds = [Ids.SQUADB, kRed], miniGameList = [round] });
        Give(game, Types.SQUAD_COMP, new Squad { Players = ["Mop", "Ann", "Ben", "Cat"] });
        Give(game, Types.STORM, new StormComp { StartingRadius = 100 });
        foreach (string clock in (string[])[Ids.STORM_WAVE_TIMER, Ids.STORM_COOLDOWN_TIMER]) Give(game, Types.TIMER, new Acs.Timer(), clock);
        Give(game, Types.WINNER, new WinnerComp());
        Give(game, Types.ELIMINATED_PLAYERS, new EliminatedOrder());
        Give(game, Types.OPENED_LOOT_BOXES, new OpenedLootBoxes());
        Give(game, Types.STATUS, new Status { CurrentStatus = Statuses.PW_IN_MINIGAME }, Ids.PUMBLE_WAR_STATUS);
        Give(game, Types.STATUS, new Status { CurrentStatus = Statuses.TDM_ROUND_START, TimerId = kRoundClock }, round);
        Give(game, Types.TIMER, new Acs.Timer { TimeLeft = 95_000, TimeFull = 180_000 }, kRoundClock);
        AddSquad(Ids.SQUADB, "Mop", "Ann");
        AddSquad(kRed, "Ben", "Cat");
        Game.GameData.State.ReComputeCache("Mop");
        Open("py_scene", () => PWGameManager.Instance is { isReady: true }, journal,
            () =>
            {
                PWGameManager.Instance!.mainPlayer!.InputController.Walking.Speed = kSpeed;
                if (mode == GeneralSettings.QVBRId) Content.Get<Template>("Storm")!.Make();
            });
    }

    static void AddSquad(string id, params string[] players)
    {
        var squad = Add(Types.SQUAD, id);
        Give(squad, Types.SQUAD_COMP, new Squad { Players = [.. players], AnimalName = id, ColorName = id });
        Give(squad, Types.SCORE, new ScoreComp());
        Give(squad, Types.SQUAD_COMP_OWNER, new SquadOwner());
        Give(squad, Types.TEAM_DEATH_MATCH_DETAILS, new PumbleWarTDMDetails { isMyTeamBlue = true });
        foreach (string name in players) AddFighter(name, id);
    }

    static void AddFighter(string name, string squad)
    {
        var fighter = Add(Types.PLAYER, name);
        Give(fighter, Types.PLAYER_IDS, new PlayerIds { SEId = name, SquadId = squad });
        Give(fighter, Types.AVATAR, new Acs.Avatar { Name = name });
        Give(fighter, Types.HERO, new Hero { heroAvatarId = "IGS-1-1", health = 1000, speed = 5 });
        Give(fighter, Types.PLAYER_HEALTH, new PlayerHealth { health = 1000 });
        Give(fighter, Types.WEAPON, new HeroWeapon { Id = "WPN-1-1" }, "0");
        Give(fighter, Types.AMMO, new Ammo(10, 10), "0");
        Give(fighter, Types.CURRENT_WEAPON, new CurrentWeapon("WPN-1-1", 0));
        Give(fighter, Types.SUPER_WEAPON_PROGRESS, new SuperWeaponProgress("WPN-1-2", 100));
        Give(fighter, Types.LIVE, new Lives { numberOfLives = 3, maxLives = 3 });
        foreach (var (type, part) in new (string, CompData)[]
        {
            (Types.CAPTURE_THE_FLAG_PLAYER_POSITION, new PWPlayerPosition()), (Types.PLAYER_STATS, new PlayerStats()), (Types.SCORE, new ScoreComp()),
            (Types.PLAYER_ISMVP, new PlayerMVP()), (Types.ELIMINATED, new EliminatedComp()), (Types.PLAYER_ISHIDDEN, new PlayerHidden()),
            (Types.PLAYER_ISHEALING, new PlayerHealing()), (Types.PLAYER_ISVULNERABLE, new PlayerVulnerable()),
            (Types.BULLET_HIT_RECEIVED, new BulletHitReceived()), (Types.PW_PLAYER_KILL_EFFECT, new PumbleWarPlayerKillEffect()),
            (Types.POWER_UP_EQUIPPED, new PowerUpEquipped()), (Types.EQUIPPED_POWER_UP_INFO, new EquippedPowerUpV2()),
            (Types.PLAYER_POWERDATA, new PowerUpData()),
        })
            Give(fighter, type, part);
        foreach (string id in (string[])[Ids.PROJECTILE_WEAPON_TRANSFORM_LOCALSCALE, Ids.CURRENT_AIM, Ids.TARGET_CURRENT_DIRECTION, Ids.ORIENTATION2D,
            Ids.TOP_DOWN_CONTROLLER_CURRENT_MOVEMENT])
            Give(fighter, Types.VECT2, new SFSVect2(), id);
    }
}
