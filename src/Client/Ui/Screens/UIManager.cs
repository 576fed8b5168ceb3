using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>Opens and closes screens and popups, and keeps the open ones in a stack.</summary>
public sealed class UIManager : Component
{
    public delegate void PushedDelegate(PopUp screen);
    public delegate void PoppedDelegate(PopUp.Id id);

    enum State { Ready, Push, Pop }

    abstract record QueuedPopUp(PopUp.Id id);

    sealed record QueuedScreenPush(PopUp.Id id, PopUp.Data data, string prefabName, PushedDelegate? callback, bool replacesScreen) : QueuedPopUp(id)
    {
        public override string ToString() => $"[Push] {id}";
    }

    sealed record QueuedScreenPop(PopUp.Id id, PopUp screen, PoppedDelegate? callback) : QueuedPopUp(id)
    {
        public override string ToString() => $"[Pop] {id}";
    }

    const float kTutorialNoticeDelay = 0.2f, kSettleDelay = 1;

    static readonly PopUp.Id[] sLoadingScreens = [ScreenId.LobbyLoaderPopupId, ScreenId.LoadingAnimUIScreenId, ScreenId.LoadingSceneUIScreenId];

    [Field] Canvas rootCanvas = null!;

    /// <summary>True to set the sorting order of all screens each time one opens.</summary>
    [Field] bool inputOrderFixEnabled = true;
    [Field] string? baseScreen;

    readonly Dictionary<string, PopUp> _cache = [];
    readonly Queue<QueuedPopUp> _queue = new();
    /// <summary>The open screens, the topmost first.</summary>
    readonly List<PopUp> _stack = [];
    readonly HashSet<PopUp> closingScreens = [];
    ScreenSorting sorting = null!;
    State _state = State.Ready;
    PopUp? busyScreen;
    PushedDelegate? _activePushCallback;
    PoppedDelegate? _activePopCallback;

    public static UIManager Instance { get; private set; } = null!;

    /// <summary>The canvas that contains all screens.</summary>
    public Canvas RootCanvas => rootCanvas;
    public Vector2 ReferenceResolution => rootCanvas.Reference;

    /// <summary>True while a screen is opening or closing, or waits for its turn. The closing animation of a replaced screen doesn't count.</summary>
    public bool IsBusy => _state != State.Ready || _queue.Count > 0 || isPlayingOutAnimation;

    /// <summary>True while a loading screen is on top.</summary>
    public bool IsLoading => GetTopScreen() is { } top && sLoadingScreens.Contains(top.id);

    public bool isPlayingOutAnimation => closingScreens.Count > 0;

    /// <summary>The topmost screen that another one can replace and that isn't closing.</summary>
    PopUp? CurrentScreen => _stack.Find(screen => !closingScreens.Contains(screen) && screen.IsReplaceable);

    /// <summary>True if any replaceable screen is open and isn't closing.</summary>
    public bool ShowsAnything => _stack.Exists(screen => screen.IsReplaceable && !IsClosing(screen));

    bool CanExecuteNextQueueItem => _state == State.Ready && _queue.Count > 0;

    protected override void OnCreated()
    {
        sorting = new ScreenSorting(rootCanvas.Node, _stack);
        // A second manager doesn't replace the first.
        if (Instance.IsAlive()) return;
        Instance = this;
        Node.Lasts = true;
        // Screens that a scene file places here would be missing in the stack.
        foreach (var child in rootCanvas.Node.Children) child.Destroy();
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null!;
    }

    /// <summary>Prepares screens in the background, so that they open faster the first time.</summary>
    public static void PreloadScreens(IEnumerable<PopUp.Id> screens) => Content.ReadAhead(screens.Select(PrefabOf));

    /// <summary>Loads the images of a screen in the background. Only useful if the screen opens within seconds, since unused images are soon dropped.</summary>
    public static void PreloadImages(PopUp.Id screen) => Content.ReadPictures(PrefabOf(screen));

    /// <summary>
    /// Opens a screen, or passes the data to it if it is already open. With <paramref name="shouldHideCurrentScreen"/>, closes the current screen.
    /// </summary>
    public void QueuePush(PopUp.Id id, PopUp.Data? data = null, string? prefabName = null, PushedDelegate? callback = null,
        bool shouldHideCurrentScreen = false, bool shouldShowScreenAnimation = true)
    {
        data ??= new PopUp.Data();
        var open = GetScreen(id);
        if (open != null && !IsClosing(open))
        {
            // The current screen would otherwise keep hiding the requested one.
            if (shouldHideCurrentScreen && CurrentScreen is { } current && current != open) CloseScreen(current.id, shouldShowScreenAnimation);
            Guarded(() => open.OnRefresh(data));
            Guarded(() => callback?.Invoke(open));
            return;
        }
        // A closing screen would lose the new data. It opens anew when it has closed.
        if (open != null) SkipClosingAnimation(open);
        var push = new QueuedScreenPush(id, data, prefabName ?? PrefabOf(id), callback, replacesScreen: shouldHideCurrentScreen);
        if (Content.Get<Template>(push.prefabName) == null)
        {
            // Checked before the current screen closes, so that the player isn't left without one.
            DebugLogger.Log($"[UIManager] There is no screen {push.prefabName}");
            return;
        }
        if (shouldHideCurrentScreen) Run(HideThenPush(push, shouldShowScreenAnimation));
        else Enqueue(push);
    }

    /// <summary>Opens a screen. The task completes when the screen has closed, for whatever reason.</summary>
    public Task Show(PopUp.Id id, PopUp.Data? data = null, bool shouldHideCurrentScreen = false)
    {
        var closed = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        // Without a template, QueuePush only logs that the screen is missing.
        if (Content.Get<Template>(PrefabOf(id)) == null) closed.SetResult();
        QueuePush(id, data, callback: screen => screen.Closed += closed.SetResult, shouldHideCurrentScreen: shouldHideCurrentScreen);
        return closed.Task;
    }

    public void QueuePop(PoppedDelegate? callback = null) => QueuePop(popUp: null, callback);

    /// <summary>Closes a screen once its turn comes, even if others have covered it by then. Without an id, closes the screen that is on top now.</summary>
    public void QueuePop(PopUp.Id? popUp, PoppedDelegate? callback)
    {
        var screen = popUp == null ? GetTopScreen() : GetScreen(popUp);
        if (screen != null) Enqueue(new QueuedScreenPop(screen.id, screen, callback));
    }

    /// <summary>Closes all screens above the given one, and with <paramref name="include"/> that one, too. If it isn't open, closes all screens.</summary>
    /// <param name="callback">Called at once if the given screen is open. With <paramref name="include"/>, also called when it has closed.</param>
    public void QueuePopTo(PopUp.Id id, bool include, PoppedDelegate? callback = null)
    {
        PopUp[] screens = [.. _stack];
        int position = Array.FindIndex(screens, screen => screen.id == id);
        bool isOpen = position >= 0;
        var screensAbove = isOpen ? screens[..position] : screens;
        foreach (var screen in screensAbove) QueuePop(screen.id, callback: null);
        if (!isOpen)
        {
            DebugLogger.Log($"[UIManager] {id} was not in the stack. All screens have been popped.");
            return;
        }
        if (include) QueuePop(id, callback);
        Guarded(() => callback?.Invoke(id));
    }

    /// <summary>Closes a screen, after its closing animation if it has one.</summary>
    /// <param name="closeTopScreen">True to close the topmost screen instead if no animation is played.</param>
    public void CloseScreen(PopUp.Id id, bool playAnimation = true, bool closeTopScreen = false)
    {
        if (GetScreen(id) is not { } screen) return;
        if (playAnimation && screen.anime.IsAlive()) CloseAnimated(screen);
        else if (closeTopScreen) QueuePop();
        else QueuePop(id, callback: null);
    }

    /// <summary>Closes a screen when the given animation has ended. If the screen is requested earlier, it opens anew.</summary>
    public void CloseAfter(PopUp screen, Tween animation)
    {
        closingScreens.Add(screen);
        SetInteractable(screen, false);
        animation.OnEnd(() => PopAfterAnimation(screen));
    }

    public void CloseTopScreenWithId(PopUp.Id id)
    {
        if (GetTopScreen()?.id == id) CloseScreen(id);
    }

    /// <summary>Removes a screen at once, even while another one is opening or closing.</summary>
    public void CloseScreenById(string id)
    {
        if (_stack.Find(screen => screen.id.name == id) is not { } screen)
        {
            DebugLogger.Log($"[UIManager] Screen not found in the stack : {id}");
            return;
        }
        _stack.Remove(screen);
        // A removed screen can't report any more that it has opened.
        if (busyScreen == screen) HandlePushFinished(screen);
        screen.Node.Destroy();
        ReportClosed(screen);
        if (screen.showBg) SetBgScreen();
    }

    public void PushLoadingScreen(bool isScene, GameMap gameMap = GameMap.NONE, LoadingType loadingType = LoadingType.DefaultLoading)
    {
        if (isScene) SceneLoadingScreen.Open(gameMap);
        else LoadingAnimUI.Open(loadingType);
    }

    public void PushBlackOverlayScreen(bool value, float duration) => LoadingAnimUI.OpenBlackOverlay(value, duration);
    public void PushFadeLoadingScreen(bool value, float duration) => LoadingAnimUI.OpenFade(value, duration);

    public void PopLoadingScreen()
    {
        // The images behind the loading screen get some time to load.
        Renderer.HoldUntilWhole();
        foreach (var id in sLoadingScreens)
        {
            // A loading screen that still waits in the queue would open later, when nothing closes it any more.
            CancelPush(id);
            if (GetScreen(id) != null) CloseScreenById(id.name);
        }
    }

    public bool IsOpen(PopUp.Id id) => GetScreen(id) != null;

    /// <summary>Whether a screen ignores presses, usually because it is closing.</summary>
    public static bool IgnoresPresses(PopUp screen) => screen.Node.Get<FadeGroup>() is { Interactable: false };

    public PopUp? GetTopScreen() => GetScreen(0);
    public PopUp? GetScreen(PopUp.Id id) => _stack.Find(screen => screen.id == id);
    public T? GetScreen<T>(PopUp.Id id) where T : PopUp => (T?)GetScreen(id);
    public PopUp? GetScreen(int index) => index >= 0 && index < _stack.Count ? _stack[index] : null;
    public int GetScreenIndex(PopUp.Id id) => _stack.FindIndex(screen => screen.id == id);

    /// <summary>Name of the player's menu for the analytics. If none was set, the name of the topmost screen.</summary>
    public string? GetCurrentBaseScreen() => string.IsNullOrEmpty(baseScreen) ? GetTopScreen()?.Node.Name : baseScreen;
    public void SetBaseScreen(string? screen) => baseScreen = screen;

    public void SetToBottomScreen(PopUp.Id id)
    {
        if (GetScreen(id) is not { } screen) return;
        _stack.Remove(screen);
        _stack.Add(screen);
    }

    public void SetScreenSortValue(PopUp.Id id, int newValue)
    {
        if (GetScreen(id) is { } screen) screen.overrideSortValue = newValue;
    }

    public void UpdateSortOrder(PopUp.Id id, int newValue)
    {
        if (GetScreen(id) is not { } screen) return;
        screen.overrideSortValue = newValue;
        if (screen.Node.Get<Canvas>() is { } canvas) canvas.Order = newValue;
    }

    public void UpdateSortOrderOverrides() => sorting.Update();

    /// <summary>Plays an animation of a screen once the previous screen's animation has had time to end.</summary>
    public void PlayScreenAnimation(PopUp.Id currId, PopUp.Id preId, string animationState)
    {
        if (GetScreen(currId)?.anime is { } anime) Run(PlayAfter(anime, GetScreen(preId)?.anime?.Duration ?? 0, animationState));
    }

    public void SetVisibility(bool visible) => (rootCanvas.Node.Get<FadeGroup>() ?? rootCanvas.Node.Add<FadeGroup>()).Show(visible);

    public bool IsVisible()
    {
        if (rootCanvas.Node.Get<FadeGroup>() is not { } group) return true;
        return group.Alpha > 0 && group.Interactable && group.Touchable;
    }

    public void DebugPrintStack(string? optionalEventMsg = null) =>
        Log.Write(string.Join('\n', [optionalEventMsg ?? "", "[UIManager Screen Stack]", .. _stack.Select(screen => screen.id.name)]));

    public void PrintStack()
    {
        foreach (var screen in _stack) Log.Write($"StackItem - {screen.Node.Name}");
    }

    static string PrefabOf(PopUp.Id id) => id.defaultPrefabName ?? id.name;

    void Enqueue(QueuedPopUp item)
    {
        _queue.Enqueue(item);
        ExecuteNextQueueItem();
    }

    bool IsClosing(PopUp screen) => closingScreens.Contains(screen) || IsQueuedToClose(screen);

    void SkipClosingAnimation(PopUp screen)
    {
        if (closingScreens.Remove(screen)) Enqueue(new QueuedScreenPop(screen.id, screen, callback: null));
    }

    bool IsQueuedToClose(PopUp screen) => _queue.Any(item => item is QueuedScreenPop pop && pop.screen == screen);

    void CancelPush(PopUp.Id id)
    {
        QueuedPopUp[] items = [.. _queue];
        _queue.Clear();
        foreach (var item in items)
        {
            bool isCancelled = item is QueuedScreenPush && item.id == id;
            if (!isCancelled) _queue.Enqueue(item);
        }
    }

    /// <summary>
    /// Opens and closes the queued screens in turn, until one of them needs some time. When that screen reports that it has finished, this method is called
    /// again. Many screens report while <see cref="Open"/> is still running, so the next screens in the queue may already be open or closed when
    /// <see cref="Open"/> returns.
    /// </summary>
    void ExecuteNextQueueItem()
    {
        while (CanExecuteNextQueueItem)
        {
            switch (_queue.Dequeue())
            {
                case QueuedScreenPush push: ExecutePush(push); break;
                case QueuedScreenPop pop: ExecutePop(pop); break;
            }
        }
    }

    void ExecutePush(QueuedScreenPush push)
    {
        // The screen may have been requested twice before its turn came.
        if (GetScreen(push.id) is { } open)
        {
            Guarded(() => open.OnRefresh(push.data));
            Guarded(() => push.callback?.Invoke(open));
            return;
        }
        if (TakeOrMake(push) is not { } screen) return;
        if (inputOrderFixEnabled) UpdateSortOrderOverrides();
        // The shared background belongs below the other screens, so it doesn't take the focus from them.
        bool takesFocus = push.id != ScreenId.ScreenBgId;
        if (takesFocus && GetTopScreen() is { } covered) Guarded(covered.OnFocusLost);
        Open(screen, push);
        // Others from the queue may have opened already. While some still wait to open or close, no screen gets the focus.
        bool isStillOnTop = GetTopScreen() == screen;
        bool isQueueDone = _queue.Count == 0;
        if (takesFocus && isStillOnTop && isQueueDone) Guarded(screen.OnFocus);
        if (push.replacesScreen)
        {
            // Without this, the garbage collector would move the new objects later, while the player scrolls.
            Unschedule(App.Settle);
            Schedule(App.Settle, kSettleDelay);
        }
        // An alert that can't be replaced stays in front of the home screen and of screens that replace the current one.
        if (push.replacesScreen || push.id == ScreenId.HomeScreenId) MoveIrreplaceableToTop();
    }

    /// <summary>Puts a screen on top of the stack and opens it. Others have to wait until it reports that it has opened.</summary>
    void Open(PopUp screen, QueuedScreenPush push)
    {
        _state = State.Push;
        busyScreen = screen;
        _activePushCallback = push.callback;
        _stack.Insert(0, screen);
        screen.onPushFinished += HandlePushFinished;
        // A screen that fails to open must not keep all others from opening.
        bool hasOpened = Guarded(() => screen.OnPush(push.data));
        if (!hasOpened && busyScreen == screen) HandlePushFinished(screen);
    }

    void MoveIrreplaceableToTop()
    {
        if (_stack.Find(screen => !screen.IsReplaceable) is not { } irreplaceable) return;
        _stack.Remove(irreplaceable);
        _stack.Insert(0, irreplaceable);
    }

    PopUp? TakeOrMake(QueuedScreenPush push)
    {
        if (_cache.Remove(push.prefabName, out var cached) && cached.IsAlive())
        {
            cached.Node.Index = int.MaxValue; // in front of the other screens
            cached.Node.Active = true;
            SetInteractable(cached, true);
            return cached;
        }
        if (Content.Get<Template>(push.prefabName)?.Make(rootCanvas.Node) is not { } node)
        {
            Log.Write($"[UIManager] There is no screen {push.prefabName}");
            return null;
        }
        if (node.Get<PopUp>() is not { } screen)
        {
            Log.Write($"[UIManager] {push.prefabName} is no screen");
            node.Destroy();
            return null;
        }
        Guarded(() => screen.Setup(push.id, push.prefabName));
        return screen;
    }

    void ExecutePop(QueuedScreenPop pop)
    {
        int index = _stack.IndexOf(pop.screen);
        if (index < 0)
        {
            Guarded(() => pop.callback?.Invoke(pop.id));
            return;
        }
        Guarded(pop.screen.OnFocusLost);
        _state = State.Pop;
        busyScreen = pop.screen;
        _activePopCallback = pop.callback;
        _stack.Remove(pop.screen);
        if (index == 0 && _queue.Count == 0 && GetTopScreen() is { } top) Guarded(top.OnFocus);
        pop.screen.onPopFinished += HandlePopFinished;
        bool hasClosed = Guarded(pop.screen.OnPop);
        if (!hasClosed && busyScreen == pop.screen) HandlePopFinished(pop.screen);
    }

    void HandlePushFinished(PopUp screen)
    {
        screen.onPushFinished -= HandlePushFinished;
        var callback = _activePushCallback;
        _state = State.Ready;
        busyScreen = null;
        _activePushCallback = null;
        Guarded(() => callback?.Invoke(screen));
        Schedule(() => GameActionManager.UIActions.OnReadyToShowTutorial?.Invoke(screen.tutorialScreenKey), kTutorialNoticeDelay);
        ExecuteNextQueueItem();
        if (screen.showBg) SetBgScreen();
    }

    void HandlePopFinished(PopUp screen)
    {
        screen.onPopFinished -= HandlePopFinished;
        if (screen.keepCached && _cache.TryAdd(screen.PrefabName, screen)) screen.Node.Active = false;
        else screen.Node.Destroy();
        var callback = _activePopCallback;
        _state = State.Ready;
        busyScreen = null;
        _activePopCallback = null;
        Guarded(() => callback?.Invoke(screen.id));
        ReportClosed(screen);
        ExecuteNextQueueItem();
        if (screen.showBg) SetBgScreen();
    }

    void ReportClosed(PopUp screen)
    {
        closingScreens.Remove(screen);
        var closed = screen.Closed;
        screen.Closed = null;
        Safely.Call(closed);
    }

    /// <summary>Places the shared background below the topmost screen that needs it, or closes it if none does.</summary>
    void SetBgScreen()
    {
        if (_stack.Exists(screen => screen.showBg)) QueuePush(ScreenId.ScreenBgId, callback: _ => SettleBackground());
        else CloseScreen(ScreenId.ScreenBgId);
    }

    void SettleBackground()
    {
        // In the stack, the background comes last, so that it isn't taken for the top screen. On the screen, its place depends on the sorting.
        SetToBottomScreen(ScreenId.ScreenBgId);
        UpdateSortOrderOverrides();
    }

    void CloseAnimated(PopUp screen)
    {
        if (!closingScreens.Add(screen)) return;
        SetInteractable(screen, false);
        Run(LeaveThenPop(screen));
    }

    /// <summary>Sets whether a screen reacts to presses. A closing one doesn't: the second press of a double click would repeat the first.</summary>
    static void SetInteractable(PopUp screen, bool value) => (screen.Node.Get<FadeGroup>() ?? screen.Node.Add<FadeGroup>()).Interactable = value;

    IEnumerator LeaveThenPop(PopUp screen)
    {
        screen.anime!.Play(PopUp.kClosing);
        yield return Wait.Seconds(screen.anime.Duration);
        PopAfterAnimation(screen);
    }

    /// <summary>Closes a screen whose closing animation has ended, unless the animation was skipped because the screen was requested again.</summary>
    void PopAfterAnimation(PopUp screen)
    {
        bool wasStillClosing = closingScreens.Remove(screen);
        if (wasStillClosing && _stack.Contains(screen)) Enqueue(new QueuedScreenPop(screen.id, screen, callback: null));
    }

    IEnumerator HideThenPush(QueuedScreenPush push, bool animate)
    {
        var hidden = CurrentScreen;
        if (animate && hidden?.anime is { } anime)
        {
            SetInteractable(hidden, false);
            anime.Play(PopUp.kClosing);
            yield return Wait.Seconds(anime.Duration);
        }
        if (hidden != null && _stack.Contains(hidden)) Enqueue(new QueuedScreenPop(hidden.id, hidden, callback: null));
        Enqueue(push);
    }

    static IEnumerator PlayAfter(Animator anime, float seconds, string state)
    {
        yield return Wait.Seconds(seconds);
        anime.Play(state);
    }

    /// <summary>Runs code of a screen or a caller. If it throws an exception, logs that and returns false.</summary>
    bool Guarded(Action call)
    {
        try
        {
            call();
            return true;
        }
        catch (Exception error)
        {
            Log.Error(error, this);
            return false;
        }
    }
}
