using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>Covers a change of scene with a walking hero and tips.</summary>
public sealed class SceneLoadingScreen : PopUp
{
    const float kDotTime = 0.5f, kStarTurn = 2, kTipFade = 0.5f, kTipTime = 4.5f, kTipPause = 1;

    static readonly string[] ftueTips =
    [
        "Win games and open up those daily crates!",
        "There's always new offers coming up in the shop!",
    ];

    static readonly string[] tryLobbyTips =
    [
        "Wanted to change your controls? Click on edit controls on settings",
        "Did you know you could enable auto-aim vision from settings!",
        "There's always new offers coming up in the shop!",
    ];

    static readonly string[] gameTips =
    [
        "Win games and open up those daily crates!",
        "You can upgrade your hero to get stronger!",
        "Always use power-ups when in danger",
        "Wanted to change your controls? Click on edit controls on settings",
        "Did you know that you could hide in the grass and heal some health",
        "Send players friend invites at the end of a game",
    ];

    [Field] Label txtLoading = null!;
    [Field] Label? loadingAnim;
    [Field] Node loadingStar = null!;
    [Field] Label txtTips = null!;
    [Field] FadeGroup cgTips = null!;

    GameMap _currentGameMap;
    int iLastTipIndex = -1;

    public override void OnPush(Data data)
    {
        data.TryGet("currentMap", out _currentGameMap);
        PushFinished();
        InitializeUI();
    }

    public override void OnPop() => PopFinished();

    void InitializeUI()
    {
        txtTips.Text = "";
        cgTips.Alpha = 0;
        Run(ShowDots());
        loadingStar.TurnTo(360, kStarTurn, wholeTurns: true).Loop(-1, LoopKind.Add).With(Ease.Linear).InAppTime();
        Run(ShowTips());
    }

    IEnumerator ShowDots()
    {
        txtLoading.Text = QZ_UI_Screen_Strings.LOADING;
        for (int dots = 0; ; dots = (dots + 1) % 4)
        {
            if (loadingAnim != null) loadingAnim.Text = new string('.', dots);
            yield return Wait.AppSeconds(kDotTime);
        }
    }

    IEnumerator ShowTips()
    {
        var tips = Tips();
        while (true)
        {
            int next = App.Random.Next(tips.Length);
            if (next == iLastTipIndex) next = (next + 1) % tips.Length;
            iLastTipIndex = next;
            txtTips.Text = $"{ScriptLocalization.Get("TIP")}: {ScriptLocalization.Get(tips[next])}";
            yield return cgTips.FadeTo(1, kTipFade);
            yield return Wait.AppSeconds(kTipTime);
            yield return cgTips.FadeTo(0, kTipFade);
            yield return Wait.AppSeconds(kTipPause);
        }
    }

    string[] Tips() => _currentGameMap == GameMap.FTUE_MAP ? ftueTips : gameTips;
}
