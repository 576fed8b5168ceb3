using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Sets up the widgets of the sample scene that want to be told what to show.</summary>
public sealed class WidgetSample : Component, IListSource
{
    const string kSample = "SAMPLE";
    const float kFills = 6, kCloses = 3, kRow = 84;
    static readonly Color sMain = Color.Parse("#4A2EA6")!.Value, sFirst = Color.Parse("#FF4FA3")!.Value, sSecond = Color.Parse("#3FB4FF")!.Value;

    [Field] TimerButton mTimer = null!;
    [Field] TimerWithTextBtn mStatus = null!;
    [Field] QZ_ToggleSwitch mSwitch = null!;
    [Field] DialogUI mDialog = null!;
    [Field] InfoMsgScript mInfo = null!;
    [Field] UIBGHandler mBackground = null!;
    [Field] TabScreenView mPage = null!;
    [Field] List<QZPageIndicator> mDots = [];
    [Field] ScrollList mList = null!;
    [Field] Template mCard = null!;
    [Field] SILCollectableScript mFound = null!;
    [Field] ModeOptionButtons mOption = null!;
    [Field] ModeButton mCovered = null!;
    [Field] FLScore mSquad = null!;
    [Field] CoinFrenzyTeamScore mCoins = null!;
    [Field] KillPlayerInfoItemScript mNews = null!;
    [Field] PlayerAvatarNameCellView mPlayer = null!;

    bool mHasCross;

    protected override void OnFirstFrame()
    {
        Fill();
        mStatus.InitializeTimeBtn("WAITING", sSecond, true, () => mStatus.InitializeTimeBtn("CALLED OFF", sFirst));
        mSwitch.InitializeToggle("8BE04E", "FFFFFF", "5B4BB5", "AFAACB", null, true);
        mInfo.SetMessage("READY_TO_GO");
        mBackground.InitailizeBg(sMain, sFirst, 1);
        mBackground.InitailizeSpiltViewBg(sMain, sFirst, sSecond, 1);
        mBackground.InitializeHorizontallySpiltBg(sMain, sFirst, sSecond, 1);
        mDots.ForEach(dot => dot.InitializePageIndicator("5B4BB5", "FFD23F"));
        TurnPage(0);
        mList.Source = this;
        mFound.Init(MapItemType.COOKIE);
        mOption.SetModeInfo(null, _ => PressOption());
        mCovered.Init(0, kSample, 0, "SAMPLE", "Nobody has seen it yet", "4 vs 4", "Market Square", "", "", (_, _, _) => { }, isAvailable: true);
        mCovered.SetToReval(kSample, isAvailable: true);
        ShowSquad();
        mPlayer.InitializePlayer(new Protocol.Rooms.Classic.Avatar { DisplayName = "Sample" }, "idle", loop: true, flip: false, highlight: true);
        mNews.SetAvatarSpine(Somebody(kSample), Somebody(""), Somebody("")).For(this).Forget();
    }

    static Actor Somebody(string id) => new() { Type = Types.PLAYER, Id = new(id) };

    void ShowSquad()
    {
        var squad = new Actor { Type = Types.SQUAD, Id = new(Ids.SQUADB) };
        squad.Comps[Types.SQUAD_COMP] = new() { [squad.Id] = new() { Type = Types.SQUAD_COMP, Id = squad.Id, Data = new Squad { AnimalName = "Bears" } } };
        squad.Comps[Types.SCORE] = new() { [squad.Id] = new() { Type = Types.SCORE, Id = squad.Id, Data = new ScoreComp { Score = 40 } } };
        mSquad.Init(squad, squad.Id);
        mSquad.UpdateScore(0);
        mCoins.Init(DPGUIColorInfoHandler.GetTeamUIInfoFor(squad.Id)!, "Bears");
    }

    void Collect() => mCoins.UpdateScoreBy(4);

    /// <summary>Full, it begins anew, with the other sign.</summary>
    void Fill()
    {
        mHasCross = !mHasCross;
        mTimer.InitailizeTimerButton("5B4BB5", "8BE04E", kFills, Fill, Fill, showCrossIcon: mHasCross, showPlusIcon: !mHasCross);
    }

    void PressOption()
    {
        var button = mOption.Node.Get<CustomButtonView>()!;
        button.Press(AudioClipHandler.ClickDefault, () => button.SetBtnAnim(button.PressAnim, loop: false));
    }

    void Say() => mDialog.ShowDialog("Gone in a moment", kCloses);

    void Find() => mFound.UpdateCountByOne(MapItemType.COOKIE);

    void TurnPage(int tab)
    {
        mPage.SetHeading($"PAGE {tab + 1}");
        foreach (var (page, dot) in mDots.Index()) dot.SetColorForIndicator(page == tab, isActive: true);
    }

    public int GetNumberOfCells(ScrollList list) => 20;

    public float GetCellViewSize(ScrollList list, int dataIndex) => kRow;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var card = (BaseCardView)list.GetCell(mCard);
        card.SetData(new BaseCardData { RowText = $"Card {dataIndex + 1}", SubText = "with a picture", Icon = "gem" }, dataIndex, GetNumberOfCells(list));
        return card;
    }
}
