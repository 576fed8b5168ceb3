using Engine;
using Protocol.Rooms;
using static Client.Tests.StagedActors;
using Acs = Protocol.Rooms.Acs;

namespace Client.Tests;

public sealed class FightJournalTests : StagedFight
{
    [Fact]
    public void A_fight_of_two_teams_is_fought()
    {
        // what the gun waits for stands under his feet
        (Game.ProfileManager.isUserModifiedControls, Game.ProfileManager.isWeaponTextAssistEnabled) = (true, true);
        Enter(GeneralSettings.QVTDMId, "teams");
        TryAllKeys();
        UseGifts();
        UseSuper();
        MeetBullets();
        See("the reds score", () => Score("Ben", 30));
        See("the blues lead", () => Score("Ann", 110));
        See("the reds lead", () => Score("Ben", 100));
        See("the blues nearly win", () => Score("Ann", 70));
        Hide();
        foreach (string again in (string[])["", " again"])
        {
            See($"knocks out Ben{again}", () => KnockOut("Ben", "Mop"));
            Pass(2);
            See("Ben is back", () => Return("Ben"), 2);
            See("Ben can be hit", () => BeTouchable("Ben"));
        }
        See("helps Ann to knock out Cat", () => KnockOut("Cat", "Ann", helper: "Mop"));
        Pass(2);
        See("Cat is back", () => Return("Cat"), 2);
        foreach (var effect in new[] { PumbleWarPlayerKillEffectStatus.NORMALKILL, PumbleWarPlayerKillEffectStatus.DOMINATIONBY })
        {
            See("is out", () => KnockOut("Mop", "Cat", effect: effect));
            Pass(2);
            See("is back", () => Return("Mop"), 2);
            See("can be hit", () => BeTouchable("Mop"));
            See("shoots again", () => Hand.Tap(sRight), 0.3f);
            Press("R");
            Pass(3);
        }
        EndWith(winner: kRed, Ids.TDM_STATUS);
        See("reads who was how good", ShowResults, 3);
        Close();
    }

    [Fact]
    public void A_royale_of_squads_is_fought()
    {
        Enter(GeneralSettings.QVBRId, "royale");
        TryAllKeys();
        WalkFromStorm();
        MeetBullets();
        Hide();
        foreach (string again in (string[])["", " again"])
        {
            See($"Ann is down{again}", () => GoDown("Ann"));
            See("stands beside her", () => Game.GetMyPWPlayerController()!.Node.WorldPosition = Quorrels.Elements.Find("Ann_Player")!.WorldPosition);
            Press("F");
            See("she is helped", () => BeHelped("Ann"));
            See("she gets up", () => GetUp("Ann"), 2);
            See($"is down{again}", () => GoDown("Mop"));
            Press("F");
            See("Ann helps", () => BeHelped("Mop"));
            See("gets up", () => GetUp("Mop"), 2);
            Pass(5);
        }
        See("the storm takes Dan", () => KnockOut("Dan", "", isBack: false, effect: PumbleWarPlayerKillEffectStatus.STORMKILL));
        Pass(3);
        See("knocks out Ben", () => KnockOut("Ben", "Mop", isBack: false));
        Pass(3);
        See("Ann is out", () => KnockOut("Ann", "Cat", isBack: false));
        Pass(3);
        See("is out", () => KnockOut("Mop", "Cat", isBack: false));
        Pass(3, 3);
        Hold("W");
        EndWith(winner: kRed, Ids.BR_STATUS);
        Close();
    }

    static readonly System.Numerics.Vector2 sRight = new(1300, 540);

    void TryAllKeys()
    {
        Pass(1);
        See("a second is gone", () => Change(Types.GAME, Ids.GAME, Types.TIMER, new Acs.Timer { TimeLeft = 94_000, TimeFull = 180_000 }, kRoundClock));
        Hold("W", "A", "S", "D");
        See("shoots to the right", () => Hand.Tap(sRight), 0.3f);
        See("reloads", () => InputQueue.Post(new(InputKind.KeyDown, Text: "R")), 0.4f);
        Pass(0.4f, 0.4f, 3);
        Press("Q", "1", "2", "3", "Space", "Tab", "Tab", "T", "T");
    }

    /// <summary>What flies to somebody is seen to hit him, and mine in another colour.</summary>
    void MeetBullets()
    {
        var me = Quorrels.Elements.Find("Mop_Player")!.WorldPosition;
        See("Ben comes close", () => StandAt("Ben", me.X + 3, me.Y), 2);
        // the crosshair tells for a moment that it has hit
        See("shoots at him", () => Hand.Tap(sRight, rest: 0), 0.05f);
        Pass(0.08f, 0.08f, 0.3f);
        See("Ben is hit", () => Hit("Ben", "Mop", 600), 0.2f);
        See("Ben is hit by Ann", () => Hit("Ben", "Ann", 500), 0.2f);
        See("is hit", () => Hit("Mop", "Ben", 400), 0.5f);
        See("Ann is hit", () => Hit("Ann", "Cat", 300), 0.2f);
        Pass(2);
    }

    void Hide()
    {
        See("Ben hides", () => Change(Types.PLAYER, "Ben", Types.PLAYER_ISHIDDEN, new PlayerHidden { isHidden = true }));
        See("hides", () => Change(Types.PLAYER, "Mop", Types.PLAYER_ISHIDDEN, new PlayerHidden { isHidden = true }));
        See("both come out again", () =>
        {
            foreach (string name in (string[])["Mop", "Ben"]) Change(Types.PLAYER, name, Types.PLAYER_ISHIDDEN, new PlayerHidden());
        });
    }

    /// <summary>Charged, in the hand, and put away: the second time like the first.</summary>
    void UseSuper()
    {
        for (int time = 0; time < 2; time++)
        {
            See("the super weapon is half charged", () => Charge(50));
            See("the super weapon is charged", () => Charge(100));
            Press("Q");
            See("has it in his hand", () => Take(1));
            See("shoots with it", () => Hand.Tap(sRight), 0.3f);
            See("has put it away", () => Take(0));
        }

        static SuperWeaponProgress Power(float power) => new("WPN-1-2", 100) { CurrentPower = power };
        static void Charge(float power) => Change(Types.PLAYER, "Mop", Types.SUPER_WEAPON_PROGRESS, Power(power));
        static void Take(int slot) => TellTogether(Changed(Types.PLAYER, "Mop",
            (Types.CURRENT_WEAPON, null, new CurrentWeapon($"WPN-1-{slot + 1}", slot)), (Types.SUPER_WEAPON_PROGRESS, null, Power(0))));
    }

    void EndWith(string winner, string round)
    {
        See("the match is over", () => TellTogether(Changed(Types.GAME, Ids.GAME, (Types.WINNER, null, new WinnerComp { WinnerSquadId = winner }),
            (Types.STATUS, round, new Status { CurrentStatus = Statuses.TDM_ROUND_END, TimerId = kRoundClock }))));
        var cheers = new Status { CurrentStatus = Statuses.PW_SCORE_UPDATE };
        See("the winners are cheered", () => Change(Types.GAME, Ids.GAME, Types.STATUS, cheers, Ids.PUMBLE_WAR_STATUS), 2);
        Pass(4);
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
}
