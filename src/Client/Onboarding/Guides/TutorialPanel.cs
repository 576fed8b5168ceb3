using Client;
using QZ_MiniTasks;
using Tarsel.Core;

namespace VelMora;

/// <summary>Draws a step of a guided tour above the screens: the dark overlay, the frames, the guide with the text, and the hand.</summary>
public sealed class TutorialPanel : Component, ITutorialView
{
    const float kOverlayAlpha = 0.5f, kOverlayFadeTime = 0.15f, kFrameStartScale = 1.3f, kFrameTime = 0.25f;

    [Field] SafeArea_UGUI safeArea = null!;
    [Field] Button m_backgroundMask = null!;
    [Field] HandPointerView m_handPointer = null!;
    [Field] Label m_instructionText = null!;
    [Field] Image m_instructionBgImg = null!;
    [Field] TourGuide mGuide = null!;
    [Field] Button m_skipBtn = null!;
    [Field] Template m_squareHighlightPrefab = null!;
    [Field] Template m_circularHighlightPrefab = null!;

    /// <summary>Default distances by which the frames extend beyond the controls, in canvas units.</summary>
    [Field] Edges m_squareHighlightRectOffsetDefault;
    [Field] Edges m_circularHighlightRectOffsetDefault;

    /// <summary>Called at the end of the step, with true if the player has skipped it.</summary>
    Action<bool>? onStepComplete;
    TutorialItem? mPointedAt;
    TutorialPointerDetailsArgs mPointer;
    string clickTargetId = "", clickDeeplink = "";
    bool canSkipOnBgTap;

    /// <summary>
    /// Copy of a control that can't be raised above the dark overlay. The fields below hold the control, the frame around it, and its shape when it was copied.
    /// </summary>
    Node? clonedTarget;
    TutorialItem? mCloned;
    Rect? mFrameOfClone;
    (Vector2 Size, int Parts) mShapeOfClone;

    protected override void OnCreated()
    {
        m_backgroundMask.Tapped += () =>
        {
            if (canSkipOnBgTap) onStepComplete?.Invoke(true);
        };
        if (DebugLogger.IsOn) InitDebugView();
    }

    /// <summary>Keeps the highlight and the pointers at their controls, which may move, also when the window is resized.</summary>
    protected override void OnLateFrame()
    {
        PlaceClone();
        PlacePointers();
    }

    public void Show() => Node.Active = true;
    public void Hide() => Node.Active = false;
    public bool IsShowing() => Node.IsActive;

    /// <summary>Removes the last step and hides the panel. The overlay that is chosen here appears with the next <see cref="Show"/>.</summary>
    public void Reset(bool showBackgroundMask)
    {
        ShowBackgroundMask(showBackgroundMask);
        ShowHand(false);
        ShowText(false);
        mPointedAt = null;
        m_squareHighlightPrefab.RecycleAll();
        m_circularHighlightPrefab.RecycleAll();
        DestroyClone();
        Hide();
    }

    /// <summary>Shows or hides the dark overlay. During a step, even the invisible overlay catches all taps beside the highlighted controls.</summary>
    public void ShowBackgroundMask(bool value)
    {
        Tween.StopAll(m_backgroundMask.Node);
        m_backgroundMask.Alpha = 0;
        if (value) m_backgroundMask.FadeTo(kOverlayAlpha, kOverlayFadeTime);
    }

    public void SetStepCompleteCallback(Action<bool> callback) => onStepComplete = callback;
    public void SetCanSkipOnBG(bool canSkip) => canSkipOnBgTap = canSkip;
    public void SetClickTarget(string itemId, string clickDeeplink)
    {
        clickTargetId = itemId;
        this.clickDeeplink = clickDeeplink;
    }
    public void SetTextBGColor(Color color) => m_instructionBgImg.Color = color;
    public void SetTextFontColor(Color color) => m_instructionText.Color = color;
    public void ShowText(bool show) => mGuide.Node.Active = show;
    public void SetText(string text) => m_instructionText.Text = text.Replace("\\n", "\n", StringComparison.Ordinal);

    public void ShowHand(bool show)
    {
        if (show) m_handPointer.Show();
        else m_handPointer.Hide();
    }

    /// <summary>Frames a control, and shows it above the dark overlay.</summary>
    public void SetHighlightTarget(TutorialItem tutorialItem, HighlightItem highlightItem, TutorialPointerDetailsArgs pointerDetails)
    {
        var template = highlightItem.type == HighlightItemType.Circle ? m_circularHighlightPrefab : m_squareHighlightPrefab;
        if (tutorialItem.CanBeRaised) SetHighlightAsChildOfTutorialItem(template, tutorialItem, highlightItem);
        else SetHighlightAsOverlayOnTutorialItem(template, tutorialItem, highlightItem);
        QZ_SoundManager.Instance.PlayAudioClip("Spotlight_On");
        if (!highlightItem.showPointer) return;
        mPointedAt = tutorialItem;
        mPointer = pointerDetails;
        var textPosition = GetLocalPointPosition(tutorialItem, pointerDetails.textPosOffset);
        var handPosition = GetLocalPointPosition(tutorialItem, pointerDetails.handPosOffset);
        SetTextRect(textPosition, isInViewport: false);
        SetHandPositon(handPosition, pointerDetails.handRotation, pointerDetails.animType, isInViewport: false);
    }

    public void SetTextRect(Vector2 position, bool isInViewport)
    {
        Place(mGuide.Rect, isInViewport ? ViewportToCanvasPosition(position) : position);
        mGuide.Arrive();
    }

    public void SetHandPositon(Vector2 position, float rotation, AnimType animType, bool isInViewport)
    {
        Place(m_handPointer.Rect, isInViewport ? ViewportToCanvasPosition(position) : position);
        m_handPointer.RotateHand(rotation);
        m_handPointer.SetAnimationType(animType);
    }

    /// <summary>Shows a button that skips the step, for developers.</summary>
    void InitDebugView()
    {
        m_skipBtn.Node.Active = true;
        m_skipBtn.Tapped += OnSkipBtnClick;
    }

    void OnSkipBtnClick() => onStepComplete?.Invoke(true);
    void RaiseStepComplete() => onStepComplete?.Invoke(false);

    void SetHighlightAsChildOfTutorialItem(Template template, TutorialItem tutorialItem, HighlightItem highlightItem)
    {
        var frame = template.Spawn<TutorialHighlightItem>(tutorialItem.HighlightedNode);
        var rect = frame.Node.Rect!;
        rect.AnchorMin = Vector2.Zero;
        rect.AnchorMax = Vector2.One;
        SetSizeOffsetForHighlight(rect, highlightItem);
        Begin(frame, tutorialItem, highlightItem);
    }

    /// <summary>
    /// Highlights a control that has a canvas of its own, by showing a copy of the control above the dark overlay and a frame around the copy.
    /// </summary>
    void SetHighlightAsOverlayOnTutorialItem(Template template, TutorialItem tutorialItem, HighlightItem highlightItem)
    {
        CloneTarget(tutorialItem);
        var frame = template.Spawn<TutorialHighlightItem>(Node);
        mFrameOfClone = frame.Node.Rect!;
        PlaceClone();
        SetSizeOffsetForHighlight(mFrameOfClone, highlightItem);
        Begin(frame, tutorialItem, highlightItem);
    }

    void CloneTarget(TutorialItem item)
    {
        DestroyClone();
        mCloned = item;
        clonedTarget = item.Node.CopyLooks(Node);
        mShapeOfClone = ShapeOf(item);
        clonedTarget.Index = m_backgroundMask.Node.Index + 1;
    }

    void DestroyClone()
    {
        clonedTarget?.Destroy();
        clonedTarget = null;
        mCloned = null;
    }

    /// <summary>Size and number of visible parts of a control, which may change while it is shown.</summary>
    static (Vector2 Size, int Parts) ShapeOf(TutorialItem item) => (item.Rect.Size, item.Node.Below.Count(part => part.IsActive));

    /// <summary>Moves the copy of the highlighted control to the control's position. Makes a new copy if the control has changed.</summary>
    void PlaceClone()
    {
        if (mCloned is not { } item || !item.IsAlive()) return;
        if (mShapeOfClone != ShapeOf(item)) CloneTarget(item);
        clonedTarget!.Scale = item.Node.WorldScale;
        clonedTarget.WorldAngle = item.Node.WorldAngle;
        clonedTarget.WorldPosition = item.Node.WorldPosition;
        var target = item.HighlightedNode.Rect!.Box;
        mFrameOfClone!.AnchorMin = target.Low / Screen.Size;
        mFrameOfClone.AnchorMax = target.High / Screen.Size;
    }

    /// <summary>Sets the distances by which the frame extends beyond its control.</summary>
    void SetSizeOffsetForHighlight(Rect frame, HighlightItem highlightItem)
    {
        var own = highlightItem.higlightRectOffset;
        var margins = highlightItem.type == HighlightItemType.Circle ? m_circularHighlightRectOffsetDefault : m_squareHighlightRectOffsetDefault;
        bool hasOwnMargins = own != Vector4.Zero;
        if (hasOwnMargins) margins = new Edges(Left: own.X, Right: own.Z, Top: own.Y, Bottom: own.W);
        frame.OffsetMin = new(-margins.Left, -margins.Bottom);
        frame.OffsetMax = new(margins.Right, margins.Top);
    }

    void Begin(TutorialHighlightItem frame, TutorialItem tutorialItem, HighlightItem highlightItem)
    {
        frame.Node.Scale = new(kFrameStartScale);
        frame.Node.ScaleTo(1, 1, kFrameTime);
        Action? tapAction = highlightItem.canClick ? () => Follow(tutorialItem, highlightItem) : null;
        frame.Init(tapAction, tutorialItem);
    }

    /// <summary>Ends the step, then follows the link or does what the control does, which may lead the player to another screen.</summary>
    void Follow(TutorialItem tutorialItem, HighlightItem highlightItem)
    {
        var link = highlightItem.clickDeeplink;
        if (link.Length == 0 && tutorialItem.id == clickTargetId) link = clickDeeplink;
        RaiseStepComplete();
        if (link.Length > 0) DeeplinkManager.ProcessDeeplinkData(VLDeeplinkData.FromJSONString(link));
        else tutorialItem.GetButtonClickAction()?.Invoke();
    }

    void PlacePointers()
    {
        if (mPointedAt is not { } item || !item.IsAlive()) return;
        Place(mGuide.Rect, GetLocalPointPosition(item, mPointer.textPosOffset));
        Place(m_handPointer.Rect, GetLocalPointPosition(item, mPointer.handPosOffset));
    }

    /// <summary>Position that is offset from the centre of a control by a multiple of its size, in canvas units from the centre of the window.</summary>
    static Vector2 GetLocalPointPosition(TutorialItem item, Vector2 offset)
    {
        var target = item.HighlightedNode.Rect!.Box;
        return target.Center + offset * new Vector2(target.Width, target.Height) - Screen.Size / 2;
    }

    static Vector2 ViewportToCanvasPosition(Vector2 position) => (position - new Vector2(0.5f)) * Screen.Size;

    /// <summary>Moves something to a position, but not beyond the safe area of the window.</summary>
    void Place(Rect rect, Vector2 position)
    {
        var safe = safeArea.GetSafeAreaRect();
        var middle = safe.Center - Screen.Size / 2;
        var maxOffset = Vector2.Max(Vector2.Zero, (new Vector2(safe.Width, safe.Height) - rect.Size) / 2);
        rect.Position = Vector2.Clamp(position - middle, -maxOffset, maxOffset) + middle;
    }
}
