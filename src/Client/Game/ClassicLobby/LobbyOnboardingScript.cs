using Tarsel.Analytics;

namespace Client;

/// <summary>Introduces a host to the decorated room: some explanations, the wardrobe and the shop.</summary>
public sealed class LobbyOnboardingScript : Component
{
    const string kInventory = "inventory", kShop = "lobbyshop";

    /// <summary>Index of the page about the shop, at which the tutorial continues after the wardrobe.</summary>
    const int kShopIndex = 4;

    static readonly Vector2 sBeforeWardrobe = new(4.15f, -1), sBeforeShop = new(1.6f, -1.9f);

    [Field] Node onBoardingContainer = null!;
    [Field] List<Node> tutorialListObj = [];
    [Field] List<InteractionPointInfo> interactionPoints = [];
    [Field] FadeGroup canvasCG = null!, buttonGroupCG = null!, hostGroupCG = null!;
    [Field] Button nextBtn = null!;

    /// <summary>Index of the page that sends the player to the wardrobe.</summary>
    [Field] int firstInteractionIndex = 3;

    /// <summary>The room in whose coordinates the positions of the tutorial are given.</summary>
    [Field] Node mRoom = null!;

    /// <summary>Index of the page that is shown next. After the last page there is one more step, which shows none and sends the player to the shop.</summary>
    int currentIndex;
    bool mHasChecked, mIsRunning;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>True once the player has tapped the last explanation away.</summary>
    bool HasShownAll => currentIndex > tutorialListObj.Count;

    protected override void OnEnabled()
    {
        GameActionManager.LobbyOnBoardingAction.ResumeOnboarding += ResumeOnBoarding;
        GameActionManager.LobbyOnBoardingAction.HideInteractablePoint += EnableInteractionPoint;
        nextBtn.Tapped += ShowTutorial;
        Hold(false);
    }

    protected override void OnDisabled()
    {
        GameActionManager.LobbyOnBoardingAction.ResumeOnboarding -= ResumeOnBoarding;
        GameActionManager.LobbyOnBoardingAction.HideInteractablePoint -= EnableInteractionPoint;
        nextBtn.Tapped -= ShowTutorial;
        Game.currentSelectableLobbyItem = "";
        Game.intialLobbyOnBoardingDone = true;
    }

    /// <summary>As soon as the first figure stands in the room, starts the tutorial for a host who hasn't finished it.</summary>
    protected override void OnFrame()
    {
        // The countdown to a match hides the tutorial.
        if (mIsRunning) onBoardingContainer.Active = Game.GameData.Game is { NextStatus: null };
        if (mHasChecked || Game.GameObjectData.PlayersDict.Count == 0) return;
        mHasChecked = true;
        bool isFinished = GameManager.GetCustonLobbyOnboarding();
        if (!isFinished && mRoom.IsActive && Game.GameData.IsHost()) StartOnBoarding();
    }

    public void StartOnBoarding()
    {
        currentIndex = GameManager.GetCurrentIndexOfOnboading();
        Place(currentIndex < kShopIndex ? sBeforeWardrobe : sBeforeShop);
        buttonGroupCG.Interactable = hostGroupCG.Interactable = false;
        onBoardingContainer.Active = mIsRunning = true;
        Hold(true);
        if (currentIndex == kShopIndex) PointTo(kShop);
        // The marker at the wardrobe appears later, with the page that explains it.
        else Game.currentSelectableLobbyItem = kInventory;
        ShowTutorial();
    }

    public void ShowTutorial()
    {
        int page = currentIndex;
        GameAnalyticsEventTracker.Instance.LogFTUEFunnel($"Lobby_FTUE_{page + 1}");
        foreach (var (index, panel) in tutorialListObj.Index()) panel.Active = index == page;
        currentIndex = page + 1;

        bool explainsWardrobe = page == firstInteractionIndex - 1;
        if (explainsWardrobe)
        {
            PointTo(kInventory);
            // Stored for the next visit: a host who leaves before visiting the wardrobe begins with this page again.
            GameManager.SetCurrentIndexOfOnboading(page);
        }

        bool sendsToWardrobe = page == firstInteractionIndex;
        bool sendsToShop = page >= tutorialListObj.Count;
        if (sendsToWardrobe || sendsToShop) Hold(false);
    }

    /// <summary>Called when the player leaves the wardrobe or the shop to which the tutorial has led. After the shop, the tutorial is finished.</summary>
    public void ResumeOnBoarding()
    {
        if (HasShownAll)
        {
            Game.currentSelectableLobbyItem = "";
            Hold(false);
            buttonGroupCG.Interactable = hostGroupCG.Interactable = true;
            GameManager.SetCustonLobbyOnboarding(true);
            return;
        }
        GameManager.SetCurrentIndexOfOnboading(currentIndex);
        Place(sBeforeShop);
        Hold(true);
        PointTo(kShop);
        ShowTutorial();
    }

    /// <summary>Shows or hides the tutorial's marker with this id.</summary>
    public void EnableInteractionPoint(string Id, bool value) => interactionPoints.Find(point => point.Id == Id)?.PointObj?.Active = value;

    void PointTo(string id)
    {
        Game.currentSelectableLobbyItem = id;
        EnableInteractionPoint(id, true);
    }

    /// <summary>With true, stops the player and lets taps lead through the explanations. With false, lets the player walk again.</summary>
    void Hold(bool value)
    {
        canvasCG.Interactable = canvasCG.Touchable = nextBtn.Node.Active = value;
        Game.intialLobbyOnBoardingDone = !value;
    }

    void Place(Vector2 positionInRoom) => Game.GetMyPlayerController()?.SpawnAt(mRoom.ToWorld(positionInRoom), withAnimation: false);
}
