using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Shows who has knocked out the player, or that it was the storm, and the time until the respawn. The camera follows the opponent.</summary>
public sealed class KillCamePopUpScreen : PopUp
{
    const string KILL_KEY = "VictimKilScreen", sSubRewardRedColor = "61173064", sSubRewardBlueColor = "095F8C64";
    const float kDisplayTime = 3, kCloseTime = 0.2f;

    /// <summary>Seconds until the first scribble appears on the photo, between two scribbles, and for drawing one.</summary>
    const float kFirstDoodleDelay = 0.7f, kDoodleInterval = 0.8f, kDoodleTime = 0.3f;

    [Field] SquadBattleRoyalInfo squadColorInfo = null!;
    [Field] Animator animator = null!;
    [Field] Button mCloseButton = null!;
    [Field] LivesPanelScript livesPanelScript = null!;
    [Field] PlayerLevelWidget playerLevelWidget = null!;
    [Field] Label txtRespawning = null!;
    [Field] Label txtSqudName = null!;
    [Field] Label playerRank = null!;
    [Field] Label mRankWords = null!;
    [Field] Node mStillAlive = null!;
    [Field] Label WeaponName = null!;
    [Field] Label txtKilled = null!;
    [Field] Label txtKillerName = null!;
    [Field] Label txtKillerKillCount = null!;
    [Field] Graphic imgSqudbg = null!;
    [Field] Image PlayerImage = null!;
    [Field] Image imgGunImage = null!;
    /// <summary>The panel with the weapon.</summary>
    [Field] Graphic imgNameBg = null!;
    [Field] Graphic imgKillCountBg = null!;
    [Field] Node stormImage = null!;
    [Field] Image mRedTeam = null!;
    [Field] Node mBlueTeam = null!;
    [Field] Color mStormColor = Color.White;
    /// <summary>Scribbles that appear one after the other on the opponent's photo.</summary>
    [Field] List<Image> mDoodles = [];

    string sOppid = "";
    int mShownSeconds = -1, mSlot;
    bool mIsClosing, mClosed;

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;
    static Actor? Me => Room.MyPlayer();

    /// <summary>True if lives are limited, and the player has none left.</summary>
    static bool IsOut => Game.IsLive && Me.GetNumberOfLives() < 1;

    /// <summary>True once the fight of a team match has ended, some seconds before the winners are shown. Always false in battle royale.</summary>
    static bool IsRoundOver =>
        Room.Game().FindOne<Status>(Types.STATUS, Ids.TDM_STATUS)?.CurrentStatus is Statuses.TDM_ROUND_END or Statuses.PW_SCORE_UPDATE;
    static bool CanSwapHero => Game.IsSwapHero && Me.GetSwapHeroTimer() is { TimeLeft: > 0 };

    /// <param name="killer">Id of the opponent; empty if it was the storm.</param>
    /// <param name="slot">Slot of the opponent's weapon; below 0 for a grenade.</param>
    public static void Open(string message, string color, string killer, int slot) =>
        UIManager.Instance.QueuePush(ScreenId.KillCamePopUpScreenId, new() { ["msg"] = message, ["clr"] = color, ["oppid"] = killer, ["slot"] = slot });

    public override void OnPush(Data data)
    {
        imgGunImage.Node.Active = false;
        PushFinished();
        if (IsRoundOver)
        {
            mClosed = true;
            UIManager.Instance.CloseScreenById(id.name);
            return;
        }
        PWConsoleMessageScript.Instance?.HideConsoleMessage();
        UIManager.Instance.CloseScreen(ScreenId.SpecialMsgPopUpScreenID, playAnimation: false);
        livesPanelScript.Node.Active = Game.IsLive && !Game.IsBRGameMode();
        if (livesPanelScript.Node.Active) livesPanelScript.Show();
        sOppid = data.Get<string>("oppid") ?? "";
        FollowMyCameraToKillerPlayer(sOppid);
        QZ_SoundManager.Instance.PlayAudioClip(GetAudioClip(KILL_KEY));
        InitializeUI(data);
    }

    public override void OnPop()
    {
        PopFinished();
        EndKillCam();
    }

    public void InitializeUI(Data data)
    {
        txtKilled.Color = Util.GetColor(data.Get<string>("clr") ?? "");
        data.TryGet<int>("slot", out mSlot);
        data.TryGet<string>("msg", out var headline);
        if (sOppid.Length == 0) ShowStorm();
        else ShowKiller(Room.Members([sOppid]).FirstOrDefault(), headline ?? "");
        // A player who still has a life will respawn, and has no rank yet.
        if (Game.IsBRGameMode() && IsOut) ShowRank();
    }

    /// <summary>Closes the screen, and opens the list of heroes if the player may change theirs.</summary>
    public void ClosedButtonOnTap()
    {
        if (!mClosed && CanSwapHero) UIManager.Instance.QueuePush(ScreenId.SwapStarScreenId);
        Close();
    }

    protected override void OnCreated() => mCloseButton.Tapped += ClosedButtonOnTap;

    /// <summary>Moves the voice buttons behind this screen, since the photo takes their place.</summary>
    protected override void OnEnabled() => VoiceChatUIManager.GetInstance()?.PutBehind(isBehind: true);
    protected override void OnDisabled() => VoiceChatUIManager.GetInstance()?.PutBehind(isBehind: false);

    protected override void OnFrame()
    {
        mCloseButton.Node.Active = CanSwapHero;
        if (mIsClosing || mClosed) return;
        if (Me is not { } me || me.IsSpectator()) return;
        // Nobody respawns any more. The victory screen closes this one.
        if (IsRoundOver) PlayClosing();
        else if (IsOut) Run(CloseScreen());
        else if (me.GetRespawnTimer() is { TimeLeft: > 0 } timer) ShowWait(timer.TimeLeft / 1000f);
        else Close();
    }

    void Close()
    {
        if (mClosed) return;
        EndKillCam();
        // Unlike UIManager.CloseScreen, this doesn't call OnPop.
        UIManager.Instance.CloseScreenById(id.name);
    }

    /// <summary>Lets the camera follow the local player again, and makes a player without lives a spectator. Does nothing the second time.</summary>
    void EndKillCam()
    {
        if (mClosed) return;
        mClosed = true;
        FollowMySelf();
        if (Room.IsMatchRunning() && IsOut) BecomeSpectator();
    }

    static Sound? GetAudioClip(string key) => PumbleWarSoundManager.Instance?.GetAudioByKey(key);

    /// <summary>Lets the camera follow a player: the opponent while this screen is open, then the local player again.</summary>
    static void FollowMyCameraToKillerPlayer(string? killerId)
    {
        if (Game.GetPWPlayerController(killerId)?.Character is { } character) PWGameManager.Instance?.Follow(character);
    }

    static void FollowMySelf() => FollowMyCameraToKillerPlayer(Me?.Id);

    static void BecomeSpectator()
    {
        MyPumbleWarsManager.Instance?.ToggleAutoAimVision(false);
        Game.GetMyPWPlayerController()?.InputController.GetPositionListener()?.PlayerAsSpectator();
    }

    IEnumerator CloseScreen()
    {
        mIsClosing = true;
        yield return Wait.Seconds(kDisplayTime - kCloseTime);
        PlayClosing();
        yield return Wait.Seconds(kCloseTime);
        Close();
    }

    void PlayClosing()
    {
        if (animator.State != kClosing) animator.Play(kClosing);
    }

    void ShowWait(float seconds)
    {
        if (seconds <= kCloseTime) PlayClosing();
        if ((int)seconds == mShownSeconds) return;
        // The first number appears together with the screen, which has a sound of its own.
        if (mShownSeconds >= 0) QZ_SoundManager.Instance.PlayAudioClip(Content.Get<Sound>("Count_Tick"), shouldUseSecondAudioSource: true);
        mShownSeconds = (int)seconds;
        txtRespawning.Text = $"{mShownSeconds}";
        txtRespawning.Node.Parent!.Active = true;
        txtRespawning.Node.Punch(new(0.25f, 0.25f), time: 0.2f);
    }

    void ShowStorm()
    {
        stormImage.Active = true;
        mRedTeam.Color = mStormColor;
        txtKilled.Text = ScriptLocalization.Get("ELIMINATED BY");
        txtKillerName.Text = ScriptLocalization.Get("STORM");
        foreach (var part in (Component[])[PlayerImage, imgNameBg, imgKillCountBg, imgSqudbg, playerLevelWidget]) part.Node.Active = false;
    }

    void ShowKiller(Actor? killer, string headline)
    {
        DisplaySquadName(killer);
        SetBgColorSquad(killer);
        txtKilled.Text = headline.ToUpperInvariant();
        txtKillerName.Text = PlayerPresentation.UppercaseNameOf(killer);
        int kills = killer.GetPlayerStats()?.totalKill ?? 0;
        string unit = kills < 2 ? QZ_UI_Screen_Strings.KILL : QZ_UI_Screen_Strings.KILLS;
        txtKillerKillCount.Text = $"{kills} {unit}".ToUpperInvariant();
        SetGunSkin(killer);
        PlayerImage.Sprite = HeroFaces.WholeOf(killer);
        playerLevelWidget.SetStarInfo(PlayerPresentation.LevelOf(killer));
        // In a battle royale, the squad that is called blue is an enemy like any other. If the colours of the teams are swapped, all opponents are red.
        bool isShownBlue = !Game.IsBRGameMode() && !Game.isSwitchTeamColor && killer.PlayerIds()?.SquadId == Ids.SQUADB;
        mBlueTeam.Active = isShownBlue;
        mRedTeam.Node.Active = !isShownBlue;
        imgNameBg.Color = imgKillCountBg.Color = Util.GetColor(isShownBlue ? sSubRewardBlueColor : sSubRewardRedColor);
        foreach (var (order, doodle) in mDoodles.Index()) doodle.FillTo(1, kDoodleTime).After(kFirstDoodleDelay + kDoodleInterval * order);
    }

    void DisplaySquadName(Actor? actor)
    {
        imgSqudbg.Node.Active = Game.IsSquadBRGameMode();
        if (imgSqudbg.Node.Active) squadColorInfo.ShowName(imgSqudbg, txtSqudName, actor);
    }

    void SetBgColorSquad(Actor? actor)
    {
        if (Game.IsSquadBRGameMode()) mRedTeam.Color = SquadBattleRoyalInfo.GetTopGredientColors(squadColorInfo.SquadKillScreenColor, actor);
    }

    void SetGunSkin(Actor? killer)
    {
        var hero = killer?.GetHeroData()?.GetPlayerHero();
        imgNameBg.Node.Active = hero is not null;
        if (mSlot < 0)
        {
            ShowWeapon(ScriptLocalization.Get("GRENADE"), Content.Get<Sprite>(PowerUpEffects.IconOf(Powerup.GRENADE)));
            return;
        }
        // The opponent may hold another weapon by now, so the slot tells which one it was.
        var gun = hero?.GetWeaponEquipment(mSlot);
        ShowWeapon(gun?.Name ?? "", IconManager.Instance.GetIconSprite(gun?.Image));
    }

    void ShowWeapon(string name, Sprite? icon)
    {
        WeaponName.Text = name.ToUpperInvariant();
        imgGunImage.Sprite = icon;
        imgGunImage.Node.Active = icon is not null;
    }

    void ShowRank()
    {
        string? mine = Me.PlayerIds()?.SquadId;
        bool squads = Game.IsSquadBRGameMode();
        bool playsOn = squads && Room.IsSquadAlive(mine);
        string rankWords = ScriptLocalization.Get(squads ? "YOUR SQUAD RANKED" : "YOU RANKED");
        mRankWords.Text = playsOn ? "" : rankWords;
        playerRank.Text = playsOn ? "" : $"#{Room.GetSquadRank(mine)}";
        mStillAlive.Active = playsOn;
    }
}
