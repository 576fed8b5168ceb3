/*
 * Fills the widgets of a sample scene with fixed data, so that each can be seen working without a
 * real game behind it. OnFirstFrame gives every widget its starting state once; after that,
 * callbacks carry on: the timer button restarts itself through Fill, and the mode option plays its
 * press through PressOption. The scrolling list pulls its rows from this component, which is its
 * IListSource. The squad's widgets get a small actor built here in place of one from a match.
 */
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Sets up those widgets of the sample scene that need data.</summary>
public sealed class WidgetSample : Component, IListSource
{
    const string kSample = "SAMPLE";
    const float kFillTime = 6, kDialogTime = 3, kRowHeight = 84;

    static readonly Color sMainColor = Color.Parse("#4A2EA6")!.Value;
    static readonly Color sFirstColor = Color.Parse("#FF4FA3")!.Value;
    static readonly Color sSecondColor = Color.Parse("#3FB4FF")!.Value;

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

    /// <summary>
    /// Flipped by Fill before it is used, so the first round shows the cross and the second the
    /// plus.
    /// </summary>
    bool mHasCross;

    protected override void OnFirstFrame()
    {
        Fill();
        // The callback sets up the same button again, now with the other text and colour and
        // without asking for a timer.
        mStatus.InitializeTimeBtn("WAITING", sSecondColor, showTimer: true, () => mStatus.InitializeTimeBtn("CALLED OFF", sFirstColor));
        mSwitch.InitializeToggle(posBaseClr: "8BE04E", posHandleClr: "FFFFFF", negBaseClr: "5B4BB5", negHandleClr: "AFAACB",
            onValueChanged: null, initialState: true);
        mInfo.SetMessage("READY_TO_GO");
        mBackground.InitailizeBg(sMainColor, sFirstColor, canvasAlpha: 1);
        mBackground.InitailizeSpiltViewBg(sMainColor, sFirstColor, sSecondColor, canvasAlpha: 1);
        mBackground.InitializeHorizontallySpiltBg(sMainColor, sFirstColor, sSecondColor, canvasAlpha: 1);
        mDots.ForEach(dot => dot.InitializePageIndicator(defaultColor: "5B4BB5", highlightedColor: "FFD23F"));
        // Comes after the loop above, which gives the dots the two colours that TurnPage chooses
        // between.
        TurnPage(0);
        mList.Source = this;
        mFound.Init(MapItemType.COOKIE);
        mOption.SetModeInfo(details: null, _ => PressOption());
        mCovered.Init(index: 0, eventId: kSample, map: 0, modeName: "SAMPLE", modeInfo: "Nobody has seen it yet", playerInfo: "4 vs 4",
            mapName: "Market Square", bgUrl: "", iconUrl: "", callback: (_, _, _) => { }, isAvailable: true);
        mCovered.SetToReval(kSample, isAvailable: true);
        ShowSquad();
        mPlayer.InitializePlayer(new Protocol.Rooms.Classic.Avatar { DisplayName = "Sample" }, "idle", loop: true, flip: false, highlight: true);
        // One actor plays all three roles in the news item, so a single id is enough.
        var player = new Actor { Type = Types.PLAYER, Id = new(kSample) };
        mNews.SetAvatarSpine(killer: player, victim: player, assist: player).For(this).Forget();
    }

    /// <summary>
    /// Builds a squad with a name and a score of 40. Both components must be attached before the
    /// score widget is updated, because it reads the score from them.
    /// </summary>
    void ShowSquad()
    {
        var squad = new Actor { Type = Types.SQUAD, Id = new(Ids.SQUADB) };
        AddComp(Types.SQUAD_COMP, new Squad { AnimalName = "Bears" });
        AddComp(Types.SCORE, new ScoreComp { Score = 40 });
        mSquad.Init(squad, squad.Id);
        // Shows the score from the squad's component. The argument is ignored.
        mSquad.UpdateScore(newScore: 0);
        mCoins.Init(DPGUIColorInfoHandler.GetTeamUIInfoFor(squad.Id)!, "Bears");

        // Components are stored by type and then by the id of their owner, here the squad itself.
        // A second call with the same type would replace the first component.
        void AddComp(string type, CompData data)
        {
            var comp = new Comp { Type = type, Id = squad.Id, Data = data };
            squad.Comps[type] = new() { [squad.Id] = comp };
        }
    }

    /// <summary>
    /// Passes a change of 4, not a new total, to the counter that ShowSquad sets up.
    /// </summary>
    void Collect() => mCoins.UpdateScoreBy(4);

    /// <summary>Starts the timer button. When it is full or tapped, it starts again with the other icon.</summary>
    void Fill()
    {
        mHasCross = !mHasCross;
        mTimer.InitailizeTimerButton(baseColor: "5B4BB5", progressColor: "8BE04E", kFillTime, onProgressComplete: Fill, onTimerBtnClick: Fill,
            showCrossIcon: mHasCross, showPlusIcon: !mHasCross);
    }

    /// <summary>
    /// Finds the button on the option's own node, which must have a CustomButtonView. The callback
    /// given to Press then sets the press animation to run without repeating.
    /// </summary>
    void PressOption()
    {
        var button = mOption.Node.Get<CustomButtonView>()!;
        button.Press(AudioClipHandler.ClickDefault, () => button.SetBtnAnim(button.PressAnim, loop: false));
    }

    void Say() => mDialog.ShowDialog("Gone in a moment", kDialogTime);

    void Find() => mFound.UpdateCountByOne(MapItemType.COOKIE);

    /// <summary>
    /// Counts tabs from 0 but shows them from 1: TurnPage(0) gives "PAGE 1" and highlights the
    /// first dot. A tab without a dot still changes the heading, but leaves no dot highlighted.
    /// </summary>
    void TurnPage(int tab)
    {
        mPage.SetHeading($"PAGE {tab + 1}");
        foreach (var (page, dot) in mDots.Index()) dot.SetColorForIndicator(page == tab, isActive: true);
    }

    public int GetNumberOfCells(ScrollList list) => 20;

    public float GetCellViewSize(ScrollList list, int dataIndex) => kRowHeight;

    /// <summary>
    /// The cell made from mCard must be a BaseCardView, or the cast throws. Texts follow dataIndex,
    /// so 0 gives "Card 1" and 19 gives "Card 20".
    /// </summary>
    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var card = (BaseCardView)list.GetCell(mCard);
        card.SetData(new BaseCardData { RowText = $"Card {dataIndex + 1}", SubText = "with a picture", Icon = "gem" }, dataIndex, GetNumberOfCells(list));
        return card;
    }
}
