/*
 * Runs three rounds in one coroutine, InitializeGame: each shows the wanted part on the poster,
 * waits until the player fits it, then takes the photo. Input and coroutine meet in two fields.
 * GenerateNewGameStage opens a round by setting mRequiredHat and clearing mIsFitted, and Try,
 * reached by drop or tap through MSHatDropArea.Put, ends the wait by setting mIsFitted. mWorn
 * gathers the skins of the finished rounds, so that both figures keep their earlier parts.
 */
using System.Collections;
using Client;
using QZ_MiniTasks;

namespace JB_MiniTasks.MugShot;

/// <summary>Mini-game in which the player dresses up like the figure on the poster: hat, suit, then prop. A photo is taken after each.</summary>
public sealed class MSGameManager : QZMiniTaskBaseDetails
{
    const string kIdlePose = "ms_idle";
    /// <summary>
    /// The photo count equals the number of GameStage values, because InitializeGame counts through
    /// the stages by casting. The outfit with the id kClawsId has prop poses of its own.
    /// </summary>
    const int kRequiredPhotoCount = 3, kClawsId = 0;
    const float kPause = 0.5f, kFigureFadeTime = 0.1f, kTrayFadeTime = 0.5f, kFlashTime = 0.1f, kHintDelay = 3, kHintMoveTime = 2;
    /// <summary>Scales of the player's figure, and of the one on the poster. Both are smaller with a prop, to leave room for it.</summary>
    const float kFigureScale = 2.35f, kFigureWithPropScale = 2, kPhotoWithPropScale = 0.9f;
    static readonly Color sPhotoTakenColor = Color.Parse("#88FB65")!.Value, sBlack = new(0, 0, 0);

    [Field] List<Node> mHatHolders = [];
    [Field] List<Template> mCharacterSet = [];
    [Field] FadeGroup mHatsCG = null!;

    /// <summary>The player's figure, the poster, and the figure on the poster.</summary>
    [Field] Skeleton mHumanIcon = null!, mRequiredPhoto = null!, mHumanPhoto = null!;
    [Field] Label mHatName = null!;
    [Field] Node mTickMark = null!, mStartPoint = null!, mEndPoint = null!, mMoveObject = null!;
    [Field] List<Image> mCorners = [];
    [Field] Image mCameraFlash = null!;
    [Field] Sound mCameraClickClip = null!;

    readonly List<MSCharacter> mHatsGo = [];
    readonly List<string> mWorn = [];
    MSCharacter? mRequiredHat;
    bool mIsFitted;

    protected override void OnEnabled()
    {
        mWorn.Clear();
        mHumanIcon.Alpha = 0;
        mHumanPhoto.Alpha = 0;
        mHatsCG.Alpha = 0;
        mHumanIcon.Node.Scale = new(kFigureScale);
        mHumanPhoto.Node.Scale = Vector2.One;
        mTickMark.Active = mCameraFlash.Node.Active = false;
        mHatName.Text = "";
        SetCorners(Color.White);
        if (GameManager.GetInstance().GameData.GetMyPlayer() is { } me)
        {
            AvatarManager.Instance.SetSpineSkeletonColor(me.Avatar, mHumanIcon);
            AvatarManager.Instance.SetSpineSkeletonColor(me.Avatar, mHumanPhoto);
        }
        Run(InitializeGame());
    }

    protected override void OnDisabled()
    {
        // The hint loops without end, so it has to be stopped here if the player hasn't touched a
        // part yet.
        StopTutorial();
        mRequiredHat = null;
        foreach (var item in mHatsGo) item.Node.Destroy();
        mHatsGo.Clear();
    }

    /// <summary>Puts a hat, suit or prop on the figure if the poster shows it. Returns whether the figure has put it on.</summary>
    public bool Try(MSCharacter item)
    {
        // Between rounds, for example while the poster's pin clip plays, a part is neither fitted
        // nor refused: it goes back without shaking.
        if (mIsFitted || mRequiredHat is null) return false;
        if (item != mRequiredHat)
        {
            item.Refuse();
            return false;
        }
        item.Fit();
        mIsFitted = true;
        return true;
    }

    public void StopTutorial()
    {
        Tween.StopAll(mMoveObject);
        mMoveObject.Active = false;
    }

    IEnumerator InitializeGame()
    {
        SetFinalSkin(mHumanIcon, mWorn, kIdlePose);
        yield return Wait.Seconds(kPause);
        mHumanIcon.FadeTo(1, kFigureFadeTime);
        foreach (var outfit in mCharacterSet)
        {
            // The count of outfits made so far is the index of the next holder, so there must be
            // at least as many holders as outfits. These places are temporary, as each round deals
            // the outfits out again.
            var nextHolder = mHatHolders[mHatsGo.Count];
            mHatsGo.Add(outfit.Make(nextHolder).Get<MSCharacter>()!);
        }
        // One outfit is the answer in all three rounds; only the part that is asked for changes.
        var chosen = mHatsGo[App.Random.Next(mHatsGo.Count)];
        for (var stage = GameStage.eHatStage; (int)stage < kRequiredPhotoCount; stage++)
        {
            yield return GenerateNewGameStage(chosen, stage);
            // GenerateNewGameStage has just cleared mIsFitted. Otherwise the value from the round
            // before would let this wait pass at once.
            yield return Wait.Until(() => mIsFitted);
            yield return ShowCameraFlash(chosen, stage);
        }
        Host.EndMiniTask(delay: 0.5f);
    }

    IEnumerator GenerateNewGameStage(MSCharacter chosen, GameStage stage)
    {
        // Holds the index of a holder for each outfit: with [2, 0, 1], outfit 0 lies in holder 2.
        var slots = QZ_MiniTasksManager.GenerateSequenceWithoutRepeation(Enumerable.Range(0, mHatHolders.Count), mHatsGo.Count);
        for (var i = 0; i < mHatsGo.Count; i++)
        {
            mHatsGo[i].Node.SetParent(mHatHolders[slots[i]]);
            mHatsGo[i].Node.Position = default;
            // Also clears IsFittedInPlace, so the outfit whose part was hidden by Fit is back in
            // the tray with its next part.
            mHatsGo[i].SetDraggableImages(this, stage);
        }
        mHatsCG.FadeTo(1, kTrayFadeTime);
        var isPropNext = stage == GameStage.eAccessoryStage;
        var pin = mRequiredPhoto.Play(track: 0, isPropNext ? "pin" : "pin1", loop: false);
        if (isPropNext)
        {
            mHumanPhoto.Node.Scale = new(kPhotoWithPropScale);
            var idlePose = chosen.Id == kClawsId ? "mug_shot_idle_claw" : "ms_prop_idle";
            // The player's figure wears only hat and suit here, but already takes the pose in
            // which it waits for the prop.
            SetFinalSkin(mHumanIcon, mWorn, idlePose);
        }
        yield return Wait.Seconds(pin.Length);
        var poseWithProp = chosen.Id == kClawsId ? "ms_prop_drag_claw" : "ms_prop_drag";
        // The poster is one part ahead of the player: in the second round it shows hat and suit
        // while mWorn holds just the hat. The list is a new one, since mWorn may grow only once
        // the part is fitted.
        SetFinalSkin(mHumanPhoto, [.. mWorn, chosen.ClothesFor(stage)], PoseFor(stage, poseWithProp));
        mHumanPhoto.Alpha = 1;
        mHatName.Text = chosen.Name;
        // Set after the poster is complete, so that Try accepts nothing before the player can see
        // what is wanted.
        mIsFitted = false;
        mRequiredHat = chosen;
        if (stage == GameStage.eHatStage) ShowTutorial(chosen.Node.Parent!.Position);
    }

    IEnumerator ShowCameraFlash(MSCharacter chosen, GameStage stage)
    {
        mWorn.Add(chosen.ClothesFor(stage));
        var poseWithProp = chosen.Id == kClawsId ? "mug_shot_claw_click" : "ms_prop_click";
        SetFinalSkin(mHumanIcon, mWorn, PoseFor(stage, poseWithProp));
        mTickMark.Active = true;
        yield return Wait.Seconds(kPause);
        SetCorners(sPhotoTakenColor);
        QZ_SoundManager.Instance.PlayAudioClip(mCameraClickClip);
        mCameraFlash.Node.Active = true;
        // The tick, the poster's figure and the name go while the flash covers the change. After
        // the last photo they stay until the task ends.
        if (stage < GameStage.eAccessoryStage) ResetUIForNextPhoto(stage);
        Color[] flashColors = [Color.White, sBlack, Color.White];
        foreach (var color in flashColors)
        {
            mCameraFlash.Color = color;
            yield return Wait.Seconds(kFlashTime);
        }
        mCameraFlash.Node.Active = false;
        SetCorners(Color.White);
        yield return Wait.Seconds(kFlashTime);
    }

    static string PoseFor(GameStage stage, string poseWithProp) => stage == GameStage.eAccessoryStage ? poseWithProp : kIdlePose;

    void ResetUIForNextPhoto(GameStage taken)
    {
        mTickMark.Active = false;
        mHumanPhoto.Alpha = 0;
        mHatName.Text = "";
        // The next part is the prop, so the player's figure shrinks from 2.35 to 2. The poster's
        // figure shrinks later, in GenerateNewGameStage.
        if (taken == GameStage.eSkinStage) mHumanIcon.Node.Scale = new(kFigureWithPropScale);
    }

    static void SetFinalSkin(Skeleton figure, List<string> clothes, string pose)
    {
        figure.Wear(["default", "base", .. clothes]);
        // Only the idle pose repeats; the poses for the prop play once.
        figure.Play(track: 0, pose, loop: pose == kIdlePose);
    }

    void SetCorners(Color color)
    {
        foreach (var corner in mCorners) corner.Color = color;
    }

    void ShowTutorial(Vector2 from)
    {
        mStartPoint.Position = from;
        mMoveObject.Position = from;
        // The hint stays hidden for the 3 seconds of delay, then glides to the end point in 2
        // seconds, again and again until StopTutorial.
        mMoveObject.MoveTo(mEndPoint.Position.X, mEndPoint.Position.Y, kHintMoveTime).After(kHintDelay)
            .OnStart(() => mMoveObject.Active = true).Loop(times: -1);
    }
}
