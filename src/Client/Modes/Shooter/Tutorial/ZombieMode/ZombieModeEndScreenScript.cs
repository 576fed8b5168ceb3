namespace Client;

/// <summary>The end of a run in Zombie Mode: score, wave and best score, the captured hero, and the buttons to go on.</summary>
public sealed class ZombieModeEndScreenScript : PopUp
{
    const float kCountTime = 0.9f;

    [Field] Label scoreTextRef = null!;
    [Field] Skeleton skeletonGraphic = null!;
    [Field] Label mWave = null!;
    [Field] Label mBest = null!;
    [Field] Node mWaysOn = null!;

    static GameManager Game => GameManager.GetInstance();

    public override void OnPush(Data data)
    {
        if (ZombieModeManager.Instance is { } manager)
        {
            UpdateScore(0);
            Tween.Value(this, 0, manager.score, kCountTime, shown => UpdateScore((int)MathF.Round(shown)));
            mWave.Text = ScriptLocalization.Format("WAVE {0}", Scenes.Find<ZombieWaves>()?.Wave);
            mBest.Text = "";
            // A key or click that was still meant for the fight must not press these buttons.
            mWaysOn.Active = false;
            Schedule(() => OnCounted(manager), kCountTime);
            QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("Result_Pumbles");
            SetUpSkin().Forget();
        }
        PushFinished();
        foreach (var open in (PopUp.Id[])[ScreenId.SettingScreen, ScreenId.TutorialSkipPopupID])
            if (UIManager.Instance.GetScreen(open) is not null) UIManager.Instance.CloseScreenById(open.name);
    }

    void OnCounted(ZombieModeManager manager)
    {
        mWaysOn.Active = true;
        mBest.Text = manager.BestText;
        if (manager.IsBest) QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("Points_Scored");
    }

    public override void OnPop() => PopFinished();

    public void UpdateScore(int score) => scoreTextRef.Text = $"{ScriptLocalization.Get("Score")} : {score}";

    public async Task SetUpSkin()
    {
        if (Game.HeroManager?.CurrentHeroInventory?.GetCurrentHero() is not { HeroAvatar: { } look }) return;
        var data = await AvatarManager.Instance.GetSkeletonAssetByKey(look.SkeletonId);
        if (data is null || !skeletonGraphic.IsAlive()) return;
        skeletonGraphic.Skin = look.GetSkinName(isPrimary: true);
        skeletonGraphic.StartClip = "captured_idle";
        skeletonGraphic.StartLoop = true;
        skeletonGraphic.Data = data;
        skeletonGraphic.Node.Active = true;
    }

    /// <summary>Starts the next run. Called by a button.</summary>
    public void PlayAgain()
    {
        UIManager.Instance.CloseScreenById(id.name);
        // Opens the arena again, which is still in Zombie Mode.
        Game.QuorrelTutorialScene(isTryHero: true, isRumble: false);
    }

    /// <summary>Goes home. Called by a button.</summary>
    public void GoToHomeScreen() => GoHome().Forget();

    async Task GoHome()
    {
        UIManager.Instance.PushLoadingScreen(isScene: false, Protocol.Rooms.GameMap.NONE, LoadingType.AssetLoading);
        await Game.AreAssetsDownloaded();
        UIManager.Instance.PopLoadingScreen();
        Game.EndOfflineScene();
        UIManager.Instance.CloseScreenById(id.name);
        Game.PlayerCanvasMode = PlayerCanvasMode.eGameOptionsMenu;
        QZUIManager.Instance.GoHome(new ScreenNavigationArgs(showLoadingAnim: true, ScreenId.HomeScreenId)
        {
            shouldLeaveGameLobby = true,
            leaveGameReason = Protocol.Rooms.LeaveGameReason.CLIENT_REQUESTED_LEAVE,
        });
    }
}
