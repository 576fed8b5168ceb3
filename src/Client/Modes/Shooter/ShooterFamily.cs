using System.Text.Json.Nodes;
using Protocol;
using Protocol.Rooms;
using QZ.Core;

namespace Client;

/// <summary>The shooter modes: team matches, battle royale, and what is played alone, such as tutorials and Zombie Mode.</summary>
public sealed class ShooterFamily : MatchFamily
{
    /// <summary>Width of the longest name, and height of its upper edge above the feet, in units of the world.</summary>
    const float kNameWidth = 5, kNameTop = 4.4f;

    public override IReadOnlyDictionary<GameMode, MatchTraits> Modes { get; } = new Dictionary<GameMode, MatchTraits>
    {
        [GameMode.QUORREL] = new() { LobbySides = () => ["blue", "red"], IsNamedByPlace = true },
        [GameMode.BATTLE_ROYALE] = new() { RulesEvent = GeneralSettings.QVBRId },
        [GameMode.PUMBLE_WAR] = new() { IsNamedByPlace = true, HasEventLobby = true },
        [GameMode.ZOMBIE_MODE] = new() { IsSinglePlayer = true },
    };

    public override string KeysPanel => Game.IsBRGameMode() || ZombieModeManager.Instance is not null ? "Royale" : "Fight";

    public override bool IsPlayedAlone => Game.IsPWTutorial;

    public override bool IsInMatch => PWGameManager.Instance is { isReady: true } && !Game.GameData.State.IsMatchOver();

    public override Box? MyPlace
    {
        get
        {
            if (!IsInMatch || Game.GetMyPWPlayerController() is not { } me) return null;
            var feet = me.Node.WorldPosition;
            return new(feet.X - kNameWidth / 2, feet.Y, kNameWidth, kNameTop);
        }
    }

    /// <summary>Position of the voice chat buttons: below the squad list, the buttons for short messages, and the messages themselves.</summary>
    public override Vector2? VoiceButtons => Game.GameData.State.IsMatchOver() ? null : new(36, -715);

    public override PopUp.Id? RevealScreen => Game.Mode switch
    {
        GameMode.QUORREL => ScreenId.TDMSquadRevealScreenId,
        GameMode.BATTLE_ROYALE => Game.IsSquadBRGameMode() ? ScreenId.SquadBattleRoyaleRevealScreenId : ScreenId.BattleRoyaleRevealScreenId,
        _ => null,
    };

    public override IReadOnlyList<PopUp.Id> ResultScreens =>
    [
        Game.Mode == GameMode.BATTLE_ROYALE ? ScreenId.BattleRoyaleVictoryScreenId : ScreenId.TDMVictoryScreenId,
        ScreenId.TDMGameEndStatsScreenId,
        ScreenId.TDMGameEndReplayButtonID,
    ];

    public override IEnumerable<PopUp.Id> ScreensInMatch =>
    [
        ScreenId.KillStreakPopUpScreenID, ScreenId.KillCamePopUpScreenId, ScreenId.DominationPopUpScreenId, ScreenId.PumbleWarTargetKilledID,
        ScreenId.SpecialMsgPopUpScreenID, ScreenId.GameOverPopupId, .. ResultScreens,
    ];

    /// <summary>The question before leaving a running match. A solo battle royale has none, since the player lets nobody down.</summary>
    public override string? QuitQuestion
    {
        get
        {
            if (Game.IsSquadBRGameMode()) return "Quitting this match before your squad will affect the rewards earned. Continue?";
            return Game.IsBRGameMode() ? null : base.QuitQuestion;
        }
    }

    public override int? MyRank => Game.IsBRGameMode() ? Game.GameData.State.GetSquadRank(Game.GameData.State.MySquadId()) : null;

    public override bool MayEmote => Game.GetMyPWPlayerController()?.InputController?.m_canEmote ?? true;

    /// <summary>Emotes are offered in the colour of the local player's health bar, which shows their side.</summary>
    public override Color? EmoteColor => Game.GetMyPWPlayerController()?.InputController?.HealthBar.Color;

    public override Color ColorOf(Actor? player) => Game.IsTDMGameMode() ? TeamSides.ColorOf(player) : base.ColorOf(player);

    public override IMatchControls? Controls => MyPumbleWarsManager.Instance;

    public override bool HasPowerUpSlots => !Game.IsTryHeroTutorial && Game.IsBRGameMode();

    public override IReadOnlyDictionary<string, Func<string, IEnumerable<string?>>> DriveCommands => LessonCommands.All;

    public override string? LockReason(GameMode mode)
    {
        if (mode != GameMode.ZOMBIE_MODE || Game.CurrentHero is not { } hero) return null;
        bool isHeroLocked = GameSettingsManager.ConfigDetails.IsHeroGated(hero.BaseId);
        return isHeroLocked ? ScriptLocalization.Get("Please change hero equipped to play this mode") : null;
    }

    public override bool PlayAlone(GameEventCustomData details)
    {
        if (details.Map == (int)GameMap.FTUE_MAP) Game.GoToPumbleWarTutorialScene();
        else if (details.Mode == (int)GameMode.ZOMBIE_MODE) PlayZombieMode();
        else return false;
        return true;
    }

    public override bool HandleServerEvents(string cmd, KeyValues data)
    {
        switch (cmd)
        {
            case AcsContract.BULLET_FIRE:
                Game.PublishEvent(new BulletFireEvent { AnimationData = new WeaponAnimation(data) });
                return true;
            case AcsContract.RELAY_GRENADE_THROW:
                // Grenade throws are relayed like chat messages, so they raise DataChated, too.
                Game.AcsEventsSystem.OnChatData(data);
                Game.PublishEvent("GrenadeThrow", new GrenadeThrowEvent { GrenadeThrow = new GrenadeThrow().WithSFS(data) });
                return true;
            default:
                return false;
        }
    }

    public override void StopAmbienceSound() => AmbienceSoundScript.Instance?.StopAmbienceSound();

    public override void ShowRank()
    {
        // The player has left the room, so nothing moves the characters any more.
        foreach (var character in Cast.Characters.ToArray()) character.Node.Active = false;
        BattleRoyaleVictoryScreen.Open(viaSettings: true);
    }

    public override void ForgetMatch()
    {
        Game.ClearPowerUpSlotCounts();
        LocalStorage.Instance.DeleteKey(PWGameManager.kPumbleWarsDeathCount);
    }

    public override RoundDataTracker? Track(string gameId, GameManager game, AcsEventSystem events, RoundDataTracker.RoundDataFetchedDel onRound) =>
        gameId == Types.PUMBLE_WAR ? new PWDataTracker(game, events, onRound) : null;

    public override void Report(JsonObject report)
    {
        ShooterReport.AddTo(report);
        LessonReport.AddTo(report);
    }

    public override bool SetAutopilot(bool on)
    {
        if (PWGameManager.Instance?.mainPlayer is not { } me) return false;
        me.InputController.ToggleBot(on);
        return true;
    }

    static void PlayZombieMode()
    {
        Game.IsZombieMode = true;
        Game.pWPlayerConfig = Game.CurrentHero;
        // Zombie Mode takes place in the arena where players try heroes.
        Game.QuorrelTryHeroScene();
    }
}
