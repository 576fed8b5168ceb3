using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Shows who got me while I wait: the camera goes to him.</summary>
public sealed class KillCamePopUpScreen : PopUp
{
    const string KILL_KEY = "VictimKilScreen";
    const float kStays = 3;

    [Field] SquadBattleRoyalInfo squadColorInfo = null!;
    [Field] LivesPanelScript livesPanelScript = null!;
    [Field] PlayerLevelWidget playerLevelWidget = null!;
    [Field] SquadNameWidget mSquad = null!;
    [Field] Label txtRespawning = null!;
    [Field] Label playerRank = null!;
    [Field] Label mRankWords = null!;
    [Field] Node mStillAlive = null!;
    [Field] Label WeaponName = null!;
    [Field] Label txtKilled = null!;
    [Field] Label txtKillerName = null!;
    [Field] Label txtKillerKillCount = null!;
    [Field] Image PlayerImage = null!;
    [Field] Image imgGunImage = null!;
    [Field] Graphic imgNameBg = null!;
    [Field] Graphic imgKillCountBg = null!;
    [Field] Node stormImage = null!;
    [Field] Image mRedTeam = null!;
    [Field] Node mBlueTeam = null!;
    [Field] Color mStormColor = Color.White;
    /// <summary>What a crayon draws on his photo while I wait, one a second.</summary>
    [Field] List<Image> mDoodles = [];

    string sOppid = "";
    int mShown = -1;
    bool mCloses, mClosed;

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;
    static Actor? Me => Room.MyPlayer();
    static bool IsOut => Game.IsLive && Me.GetNumberOfLives() < 1;

    public override void OnPush(Data data)
    {
        PushFinished();
        if (Room.Game().FindOne<Status>(Types.STATUS, Ids.TDM_STATUS)?.CurrentStatus is Statuses.TDM_ROUND_END or Statuses.PW_SCORE_UPDATE)
        {
            mClosed = true;
            UIManager.Instance.CloseScreenById(id.name);
            return;
        }
        PWConsoleMessageScript.Instance?.HideConsoleMessage();
        UIManager.Instance.CloseScreen(ScreenId.SpecialMsgPopUpScreenID, false);
        livesPanelScript.Node.Active = Game.IsLive && !Game.IsBRGameMode();
        if (livesPanelScript.Node.Active) livesPanelScript.Show();
        sOppid = data.Get<string>("oppid") ?? "";
        Follow(sOppid);
        QZ_SoundManager.Instance.PlayAudioClip(PumbleWarSoundManager.Instance?.GetAudioByKey(KILL_KEY));
        InitializeUI(data);
    }

    public override void OnPop()
    {
        PopFinished();
        ClosedButtonOnTap();
    }

    public void InitializeUI(Data data)
    {
        txtKilled.Color = Util.GetColor(data.Get<string>("clr") ?? "");
        if (sOppid.Length == 0) ShowStorm();
        else ShowKiller(Room.GetActorPlayer(sOppid), data.TryGet<string>("msg", out var words) ? words ?? "" : "");
        if (Game.IsBRGameMode()) ShowRank();
    }

    public void ClosedButtonOnTap()
    {
        if (mClosed) return;
        mClosed = true;
        Follow(Me?.Id);
        if (Room.IsMatchRunning() && IsOut) ControllerOf(Me?.Id)?.InputController.GetPositionListener()?.PlayerAsSpectator();
        // the list of heroes covers the fight: only while the room waits for my choice
        else if (Game.IsSwapHero && Me.GetSwapHeroTimer() is { TimeLeft: > 0 }) UIManager.Instance.QueuePush(ScreenId.SwapStarScreenId);
        if (UIManager.Instance.GetScreen(id) == this) UIManager.Instance.CloseScreenById(id.name);
    }

    protected override void OnFrame()
    {
        if (mCloses || mClosed || Me is not { } me || me.IsSpectator()) return;
        if (Game.IsBRGameMode() || IsOut)
        {
            mCloses = true;
            Schedule(ClosedButtonOnTap, kStays);
        }
        else if (me.GetRespawnTimer() is { TimeLeft: > 0 } timer) ShowWait(timer.TimeLeft / 1000);
        else ClosedButtonOnTap();
    }

    static PWPlayerController? ControllerOf(string? playerId) => Game.GameObjectData.PWPlayerDict.GetValueOrDefault(playerId ?? "") as PWPlayerController;

    static void Follow(string? playerId)
    {
        if (ControllerOf(playerId) is { } player && player.IsAlive() && player.Character is { } character) PWGameManager.Instance?.Follow(character);
    }

    void ShowWait(int seconds)
    {
        if (seconds == mShown) return;
        mShown = seconds;
        (txtRespawning.Text, txtRespawning.Node.Parent!.Active) = ($"{seconds}", true);
        txtRespawning.Node.Punch(new(0.25f, 0.25f), 0.2f);
        QZ_SoundManager.Instance.PlayAudioClip("Count_Tick");
    }

    void ShowStorm()
    {
        stormImage.Active = true;
        mRedTeam.Color = mStormColor;
        txtKilled.Text = ScriptLocalization.Get("ELIMINATED BY");
        txtKillerName.Text = ScriptLocalization.Get("STORM");
        foreach (var part in (Component[])[PlayerImage, imgNameBg, imgKillCountBg, playerLevelWidget]) part.Node.Active = false;
    }

    void ShowKiller(Actor? killer, string headline)
    {
        txtKilled.Text = headline.ToUpperInvariant();
        txtKillerName.Text = HeroCast.CapitalsOf(killer);
        int kills = killer.GetPlayerStats()?.totalKill ?? 0;
        txtKillerKillCount.Text = $"{kills} {(kills < 2 ? QZ_UI_Screen_Strings.KILL : QZ_UI_Screen_Strings.KILLS)}".ToUpperInvariant();
        PlayerImage.Sprite = HeroFaces.WholeOf(killer);
        playerLevelWidget.SetStarInfo(HeroCast.LevelOf(killer));
        mBlueTeam.Active = !Game.IsBRGameMode() && !Game.isSwitchTeamColor && killer.PlayerIds()?.SquadId == Ids.SQUADB;
        mRedTeam.Node.Active = !mBlueTeam.Active;
        mSquad.Node.Active = Game.IsSquadBRGameMode();
        if (mSquad.Node.Active)
        {
            mSquad.SetSquadName(killer);
            mRedTeam.Color = SquadBattleRoyalInfo.GetTopGredientColors(squadColorInfo.SquadKillScreenColor, killer);
        }
        SetGunSkin(killer);
        foreach (var (order, doodle) in mDoodles.Index()) doodle.FillTo(1, 0.3f).After(0.7f + 0.8f * order);
    }

    void SetGunSkin(Actor? killer)
    {
        var gun = killer?.GetHeroData()?.GetPlayerHero()?.GetWeaponEquipment(ControllerOf(killer.Id)?.loadout?.GetEquippedItemSlot() ?? 0);
        imgNameBg.Node.Active = gun is not null;
        WeaponName.Text = (gun?.Name ?? "").ToUpperInvariant();
        imgGunImage.Sprite = IconManager.Instance.GetIconSprite(gun?.Image);
    }

    void ShowRank()
    {
        string? mine = Me.PlayerIds()?.SquadId;
        bool squads = Game.IsSquadBRGameMode();
        bool playsOn = squads && Room.IsSquadAlive(mine);
        mRankWords.Text = playsOn ? "" : ScriptLocalization.Get(squads ? "YOUR SQUAD RANKED" : "YOU RANKED");
        playerRank.Text = playsOn ? "" : $"#{Room.GetSquadRank(mine)}";
        mStillAlive.Active = playsOn;
    }
}
