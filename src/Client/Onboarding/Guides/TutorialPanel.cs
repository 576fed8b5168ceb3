using Client;
using QZ_MiniTasks;
using Tarsel.Core;

namespace VelMora;

/// <summary>Draws a step of a guided tour over the screens: the darkness, the frame, the guide's words and the hand.</summary>
public sealed class TutorialPanel : Component
{
    const float kDark = 0.5f, kDarkensIn = 0.15f, kWideFrame = 1.3f, kFrameTime = 0.25f;

    [Field] Button m_backgroundMask = null!;
    [Field] HandPointerView m_handPointer = null!;
    [Field] Label m_instructionText = null!;
    [Field] TourGuide mGuide = null!;
    [Field] Template m_squareHighlightPrefab = null!;
    [Field] Template m_circularHighlightPrefab = null!;

    /// <summary>How far the frames reach beyond what they show.</summary>
    [Field] Edges m_squareHighlightRectOffsetDefault;
    [Field] Edges m_circularHighlightRectOffsetDefault;

    Action<bool>? onStepComplete;
    TutorialItem? mPointedAt;
    TutorialPointerDetailsArgs mPointer;
    bool canSkipOnBgTap;

    protected override void OnCreated() => m_backgroundMask.Tapped += () =>
    {
        if (canSkipOnBgTap) onStepComplete?.Invoke(true);
    };

    /// <summary>What is shown may move, and the window may change.</summary>
    protected override void OnLateFrame() => PlacePointers();

    public void Show() => Node.Active = true;
    public void Hide() => Node.Active = false;
    public bool IsShowing() => Node.IsActive;

    public void Reset(bool showBackgroundMask)
    {
        ShowBackgroundMask(showBackgroundMask);
        ShowHand(false);
        ShowText(false);
        mPointedAt = null;
        m_squareHighlightPrefab.RecycleAll();
        m_circularHighlightPrefab.RecycleAll();
        Hide();
    }

    /// <summary>Also unseen it keeps the player from everything but what is shown.</summary>
    public void ShowBackgroundMask(bool value)
    {
        Tween.StopAll(m_backgroundMask.Node);
        m_backgroundMask.Alpha = 0;
        if (value) m_backgroundMask.FadeTo(kDark, kDarkensIn);
    }

    public void SetStepCompleteCallback(Action<bool> callback) => onStepComplete = callback;
    public void SetCanSkipOnBG(bool canSkip) => canSkipOnBgTap = canSkip;
    public void ShowText(bool show) => mGuide.Node.Active = show;
    public void SetText(string text) => m_instructionText.Text = text.Replace("\\n", "\n", StringComparison.Ordinal);

    public void ShowHand(bool show)
    {
        if (show) m_handPointer.Show();
        else m_handPointer.Hide();
    }

    /// <summary>Frames it, and lifts it out of the darkness.</summary>
    public void SetHighlightTarget(TutorialItem tutorialItem, HighlightItem highlightItem, TutorialPointerDetailsArgs pointerDetails)
    {
        bool isRound = highlightItem.type == HighlightItemType.Circle;
        var item = (isRound ? m_circularHighlightPrefab : m_squareHighlightPrefab).Spawn<TutorialHighlightItem>(tutorialItem.Framed);
        var frame = item.Node;
        var own = highlightItem.higlightRectOffset;
        var margins = own != Vector4.Zero ? new Edges(own.X, own.Z, own.Y, own.W)
            : isRound ? m_circularHighlightRectOffsetDefault : m_squareHighlightRectOffsetDefault;
        var rect = frame.Rect!;
        (rect.AnchorMin, rect.AnchorMax) = (Vector2.Zero, Vector2.One);
        (rect.OffsetMin, rect.OffsetMax) = (new(-margins.Left, -margins.Bottom), new(margins.Right, margins.Top));
        frame.Scale = new(kWideFrame);
        frame.ScaleTo(1, 1, kFrameTime);
        QZ_SoundManager.Instance.PlayAudioClip("Spotlight_On");
        item.Init(highlightItem.canClick ? () => Follow(tutorialItem, highlightItem) : null, tutorialItem);
        if (!highlightItem.showPointer) return;
        (mPointedAt, mPointer) = (tutorialItem, pointerDetails);
        m_handPointer.RotateHand(pointerDetails.handRotation);
        m_handPointer.SetAnimationType(pointerDetails.animType);
        PlacePointers();
        mGuide.Arrive();
    }

    /// <summary>The step ends first: what the control does may lead away from the screen.</summary>
    void Follow(TutorialItem tutorialItem, HighlightItem highlightItem)
    {
        onStepComplete?.Invoke(false);
        if (highlightItem.clickDeeplink.Length > 0) DeeplinkManager.ProcessDeeplinkData(VLDeeplinkData.FromJSONString(highlightItem.clickDeeplink));
        else tutorialItem.GetButtonClickAction()?.Invoke();
    }

    void PlacePointers()
    {
        if (mPointedAt is not { } item || !item.IsAlive()) return;
        var target = item.Framed.Rect!.Box;
        Place(mGuide.Rect, target, mPointer.textPosOffset);
        Place(m_handPointer.Rect, target, mPointer.handPosOffset);
    }

    /// <summary>So far from the middle of what is shown, in its own sizes, but never beyond the edge of the window.</summary>
    static void Place(Rect rect, Box target, Vector2 offset)
    {
        var safe = Screen.SafeArea;
        var room = Vector2.Max(Vector2.Zero, (new Vector2(safe.Width, safe.Height) - rect.Size) / 2);
        var wanted = target.Center + offset * new Vector2(target.Width, target.Height) - safe.Center;
        rect.Position = Vector2.Clamp(wanted, -room, room) + safe.Center - Screen.Size / 2;
    }
}
