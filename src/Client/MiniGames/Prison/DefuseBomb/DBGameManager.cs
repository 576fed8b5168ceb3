/*
 * Runs the bomb's rounds: StartGame draws three different wires as the required order, shows their
 * symbols and deals out the colours anew. The blade passes its positions to TryCut, which looks
 * for an uncut wire there and lets OnWireTapped compare it with the next one in the order. A right
 * cut advances the order, and the third ends the task; a wrong one plays its animation and then
 * starts a new round. The countdown runs apart from the rounds, so a new round doesn't give time
 * back.
 */
using System.Collections;
using Client;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace JB_MiniTasks.DefuseBomb;

/// <summary>Mini-game in which the player cuts three wires of a bomb in the order that the bomb shows, before the time is up. Fixes a sabotage.</summary>
public sealed class DBGameManager : QZMiniTaskBaseDetails
{
    const int kRequiredWireCut = 3, kDefaultTime = 30;
    const float kHintDelay = 2.5f, kHandDelay = 2, kHandInterval = 1.5f, kPulseTime = 0.3f, kPulseAlpha = 0.5f, kDoneAlpha = 0.3f, kEndDelay = 0.5f;
    const float kFlashInTime = 0.05f, kFlashHoldTime = 0.3f, kFlashOutTime = 0.1f;

    [Field] List<Color> mWireColors = [];
    [Field] List<DBWire> mWires = [];
    [Field] List<DBWireIcon> mWireIcons = [];
    [Field] List<Sprite> mIconsList = [];
    [Field] List<Image> mBombRequiredImg = [];
    [Field] Label mTimer = null!;
    [Field] Image mFlashEffect = null!;
    [Field] DBSwipeDetector mBlade = null!;
    [Field] Sound mClockTickClip = null!;

    /// <summary>Indexes of the wires to cut, in the right order. Each wire has the symbol with the same index in <see cref="mIconsList"/>.</summary>
    List<int> mRequiredWireType = [];

    /// <summary>Number of wires that the player has cut correctly.</summary>
    int mCurrentPlayerTapIndex;
    /// <summary>
    /// False from a wrong cut until the next round is set up, and after the last right cut, so
    /// swipes are ignored meanwhile.
    /// </summary>
    bool CanConsiderSwipe;
    Routine? mTutorialCO, mTimeCo;

    protected override void OnCreated() => mBlade.TryCut = TryCut;

    protected override void OnEnabled()
    {
        mFlashEffect.Alpha = 0;
        StartGame();
        mTimeCo = Run(SetBombTimer());
    }

    IEnumerator SetBombTimer()
    {
        var room = GameManager.GetInstance().GameData.Game;
        // The room's time is rounded up, so 12.3 seconds start at 00:13. A timer without a value
        // counts as 0, which closes the task after one second.
        var secondsLeft = room is null ? kDefaultTime : (int)MathF.Ceiling(room.TimeLeftForTimerType(TimerType.SABOTAGE_WIN_IN) ?? 0);
        for (; secondsLeft >= 0; secondsLeft--)
        {
            mTimer.Text = $"{secondsLeft / 60:00}:{secondsLeft % 60:00}";
            QZ_SoundManager.Instance.PlayAudioClip(mClockTickClip);
            yield return Wait.Seconds(1);
        }
        Host.ForceCloseSabotageTasks();
    }

    void StartGame()
    {
        // The pulse has to stop before the colours are reset below, or it would go on changing the
        // first symbol's alpha.
        HideTutorial();
        var wireIndexes = Enumerable.Range(0, mWires.Count);
        mRequiredWireType = QZ_MiniTasksManager.GenerateSequenceWithoutRepeation(wireIndexes, kRequiredWireCut);
        mCurrentPlayerTapIndex = 0;
        for (var i = 0; i < kRequiredWireCut; i++)
        {
            mBombRequiredImg[i].Sprite = mIconsList[mRequiredWireType[i]];
            // White also brings back the alpha that a right cut lowered to kDoneAlpha.
            mBombRequiredImg[i].Color = Color.White;
        }
        // Drawing as many indexes as there are wires gives a shuffle, so no two wires share an
        // entry of mWireColors.
        var colors = QZ_MiniTasksManager.GenerateSequenceWithoutRepeation(wireIndexes, mWires.Count);
        for (var i = 0; i < mWires.Count; i++)
        {
            mWires[i].InitializeWire(mWireColors[colors[i]]);
            mWireIcons[i].InitializeWireIcon(mIconsList[i], mWireColors[colors[i]]);
        }
        CanConsiderSwipe = true;
        mTutorialCO = Run(ShowDragTuto());
    }

    /// <summary>Shows the hints: first the symbol to look for, then a hand that cuts its wire.</summary>
    IEnumerator ShowDragTuto()
    {
        yield return Wait.Seconds(kHintDelay);
        mBombRequiredImg[0].FadeTo(kPulseAlpha, kPulseTime).With(Ease.Linear).Loop(times: -1, LoopKind.Back);
        yield return Wait.Seconds(kHandDelay);
        while (mCurrentPlayerTapIndex == 0)
        {
            mWireIcons[mRequiredWireType[0]].ShowTutorial();
            yield return Wait.Seconds(kHandInterval);
        }
    }

    void HideTutorial()
    {
        Stop(mTutorialCO);
        Tween.StopAll(mBombRequiredImg[0].Node);
        foreach (var icon in mWireIcons) icon.HideTutorial();
    }

    bool TryCut(Vector2 point)
    {
        if (!CanConsiderSwipe) return false;
        for (var i = 0; i < mWires.Count; i++)
        {
            // Skipping cut wires keeps a second swipe over one from counting as a wrong cut.
            if (mWires[i].mIsWireCutAlready) continue;
            var part = mWires[i].PartAt(point);
            if (part < 0) continue; // not at this wire
            OnWireTapped(i, part);
            return true;
        }
        return false;
    }

    void OnWireTapped(int wire, int part)
    {
        HideTutorial();
        // The index stays below kRequiredWireCut here, because the last right cut turns swipes
        // off. With the order 2, 0, 1 and one wire cut, only wire 0 is right.
        if (wire != mRequiredWireType[mCurrentPlayerTapIndex])
        {
            CanConsiderSwipe = false;
            Host.PlayAudioClipFor(QZCommonSounds.eWrongInputClip);
            // The new round waits for the end of the animation. It also restores the wires that
            // were cut correctly, so the player starts again from the first symbol.
            mWires[wire].SetWireAnimation(isCorrect: false, part, () =>
            {
                Tween.Row(mFlashEffect.FadeTo(1, kFlashInTime), mFlashEffect.FadeTo(0, kFlashOutTime).After(kFlashHoldTime));
                StartGame();
            });
            return;
        }
        mBombRequiredImg[mCurrentPlayerTapIndex].Alpha = kDoneAlpha;
        mCurrentPlayerTapIndex++;
        if (mCurrentPlayerTapIndex == kRequiredWireCut)
        {
            CanConsiderSwipe = false;
            // Otherwise the clock would go on ticking until the panel has closed.
            Stop(mTimeCo);
            Host.EndMiniTask(kEndDelay);
        }
        mWires[wire].SetWireAnimation(isCorrect: true, part);
    }
}
