namespace Client;

/// <summary>The ways that lead on from the home screen without a button there: each can be tried here.</summary>
public sealed class HomeLinks : Component
{
    public void ShowStoreViaDeepLink() => QZUIManager.Instance.GoToStore("", "", false);
    public void ShowCreatorRewardDeeplink() => QZUIManager.Instance.ShowBattlePassOffer();

    public void ShowCharacterRevealScreen()
    {
        if (GameManager.GetInstance().CurrentHero is { } hero) HeroWelcome.Reveal([hero.BaseId]);
    }

    public void ShowBattlePassPopupFOMO()
    {
        if (QZ_UtilityClass.CheckForInternetOrShowAlert()) Open(ScreenId.BattlePassEndRewardScreenId);
    }

    public void HeroProgression() => Open(ScreenId.HeroProgressionScreenId);
    public void AgeSelection() => Open(ScreenId.AgeSelectionPopupId);

    public void AutoTapPlay() => Scenes.Find<PlayModeInfoScript>()?.AutoTapPlay();
    public void ShowTrophy() => Scenes.Find<PlayModeInfoScript>()?.ShowTrophy();

    static void Open(PopUp.Id screen) => UIManager.Instance.QueuePush(screen);
}
