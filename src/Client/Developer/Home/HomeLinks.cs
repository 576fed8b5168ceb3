using Quorrels.UI.Screens;
using QZ_UIScreens;

namespace Client;

/// <summary>Lets developers open screens and start animations of the menus directly, in order to test them.</summary>
public sealed class HomeLinks : Component
{
    [Field] Button mSquadUp = null!;

    protected override void OnFrame() => mSquadUp.Interactable = UIManager.Instance?.GetTopScreen() is EventSeasonDetailScreen;

    public void ShowStoreViaDeepLink() => QZUIManager.Instance.GoToStore(category: "", itemId: "", dailyLoginCustimzationDeeplink: false);

    /// <summary>Shows the offer of the battle pass, despite the name.</summary>
    public void ShowCreatorRewardDeeplink() => QZUIManager.Instance.ShowBattlePassOffer();

    public void ShowCharacterRevealScreen()
    {
        if (GameManager.GetInstance().CurrentHero is { } hero) CharacterRevealScreen.Open([hero.BaseId]);
    }

    public void ShowBattlePassPopupFOMO()
    {
        if (QZ_UtilityClass.CheckForInternetOrShowAlert()) UIManager.Instance.QueuePush(ScreenId.BattlePassEndRewardScreenId);
    }

    public void HeroProgression()
    {
        if (GameManager.GetInstance().CurrentHero is { } hero) HeroProgressionScreen.Open(hero);
    }

    public void AgeSelection() => AgeSelectionPopup.Open();

    public void AutoTapPlay() => Scenes.Find<PlayModeInfoScript>()?.AutoTapPlay();
    public void ShowTrophy() => Scenes.Find<PlayModeInfoScript>()?.ShowTrophy();

    /// <summary>Does the same as the button SQUAD UP on the screen of an event. Does nothing if that screen isn't open.</summary>
    public void SquadUp() => Scenes.Find<EventSeasonDetailScreen>()?.OnSquadUpBtnClicked();
}
