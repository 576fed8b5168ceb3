namespace Client;

/// <summary>Covers a short wait with a spinner, the player's running hero, a fade or a black overlay.</summary>
public sealed class LoadingAnimUI : PopUp
{
    const float kTextFade = 1, kFadeTime = 5;

    [Field] Node? LoadingAnim;
    [Field] FadeGroup? FadeOverlay;
    [Field] FadeGroup? BlackTint;
    [Field] Skeleton? m_animLoader;
    [Field] Label? loadingText;
    bool isLoading;

    /// <summary>Shows the spinner, for <see cref="LoadingType.AssetLoading"/> with texts. <see cref="LoadingType.Fade"/> fades in an overlay instead.</summary>
    public static void Open(LoadingType type) =>
        Push(new() { ["LoadingType"] = type, ["play"] = true, ["isFadeIn"] = true, ["fadeTime"] = kFadeTime });

    /// <summary>
    /// Shows a black overlay for <paramref name="duration"/> seconds, or without limit if that is 0. If <paramref name="value"/> is false, shows nothing, but
    /// closes any loading screen that is still open after that time. Does nothing while an earlier overlay or spinner is open.
    /// </summary>
    public static void OpenBlackOverlay(bool value, float duration) =>
        Push(new() { ["LoadingType"] = LoadingType.BlackOverlay, ["IsBlackOverlay"] = value, ["overlayDuration"] = duration });

    /// <summary>
    /// Fades an overlay in, within <paramref name="duration"/> seconds. If <paramref name="value"/> is false, shows none. Not in use: nothing calls
    /// <see cref="UIManager.PushFadeLoadingScreen"/>.
    /// </summary>
    public static void OpenFade(bool value, float duration) =>
        Push(new() { ["LoadingType"] = LoadingType.Fade, ["play"] = value, ["isFadeIn"] = value, ["fadeTime"] = duration });

    public override void OnPush(Data data)
    {
        PushFinished();
        switch (data.Get<LoadingType>("LoadingType"))
        {
            case LoadingType.DefaultLoading:
                PlayLoadingAnim(data.Get<bool>("play"), showLoadingText: false);
                break;
            // Unused: no screen opens this type.
            case LoadingType.LoadingWithAnimCharachter:
                if (data.Get<bool>("ShowLoadingWithAnimCharacter")) ShowLoadingWithAnimCharacter();
                else HideLoadingWithAnimCharacter();
                break;
            case LoadingType.Fade:
                PlayFadeAnim(data.Get<bool>("play"), data.Get<bool>("isFadeIn"), data.Get<float>("fadeTime"));
                break;
            case LoadingType.BlackOverlay:
                ShowBlackOverlay(data.Get<bool>("IsBlackOverlay"), data.Get<float>("overlayDuration"));
                break;
            case LoadingType.AssetLoading:
                PlayLoadingAnim(data.Get<bool>("play"), showLoadingText: true);
                break;
        }
    }

    public override void OnPop() => PopFinished();

    public void PlayLoadingAnim(bool play, bool showLoadingText)
    {
        if (play && isLoading)
        {
            DebugLogger.Log("Loading already shown");
            return;
        }
        PlayAnim(play, fade: false, isFadeIn: false, fadeTime: 0);
        if (loadingText == null) return;
        loadingText.Node.Active = showLoadingText;
        if (showLoadingText) ShowLoadingTexts();
    }

    public void ShowLoadingWithAnimCharacter()
    {
        if (m_animLoader == null) return;
        m_animLoader.Node.Parent!.Active = true;
        GameManager.GetInstance().SetInitialPlayerAvatar(m_animLoader, "run", loop: true);
    }

    public void HideLoadingWithAnimCharacter()
    {
        if (m_animLoader != null) m_animLoader.Node.Parent!.Active = false;
    }

    public void PlayFadeAnim(bool play, bool isFadeIn, float fadeTime) => PlayAnim(play, fade: true, isFadeIn, fadeTime);

    /// <summary>Shows the spinner or, if <paramref name="fade"/> is true, the overlay that fades. Hides both if <paramref name="play"/> is false.</summary>
    public void PlayAnim(bool play, bool fade, bool isFadeIn, float fadeTime)
    {
        isLoading = play && !fade;
        bool isFading = play && fade;
        if (LoadingAnim != null) LoadingAnim.Active = isLoading;
        if (FadeOverlay == null) return;
        FadeOverlay.Node.Active = isFading;
        if (!isFading) return;
        float finalAlpha = isFadeIn ? 1 : 0;
        FadeOverlay.Alpha = 1 - finalAlpha;
        var fading = FadeOverlay.FadeTo(finalAlpha, fadeTime);
        if (!isFadeIn) fading.OnEnd(CloseFadeOverlay);
    }

    public void CloseFadeOverlay()
    {
        if (FadeOverlay != null) FadeOverlay.Node.Active = false;
        UIManager.Instance.PopLoadingScreen();
    }

    public void ShowBlackOverlay(bool show, float closeTime)
    {
        if (show && BlackTint != null)
        {
            BlackTint.Node.Active = true;
            BlackTint.FadeTo(1, time: 0);
        }
        if (!show || closeTime > 0) Schedule(HideBlackOverlay, closeTime);
    }

    public void HideBlackOverlay()
    {
        if (BlackTint != null) BlackTint.Node.Active = false;
        UIManager.Instance.PopLoadingScreen();
    }

    static void Push(Data data) => UIManager.Instance.QueuePush(ScreenId.LoadingAnimUIScreenId, data);

    /// <summary>Shows three texts in turn, without end.</summary>
    void ShowLoadingTexts() => Tween.Row(
        // Fades in the last text of the previous round once more. The first text then replaces it at once.
        Fade(1),
        ShowText("LOADING ASSETS..."), Fade(0),
        ShowText("GEARING UP HEROES FOR BATTLE..."), Fade(1), Fade(0),
        ShowText("QUORRELS ARRIVING..."), Fade(1), Fade(0)).Loop(times: -1);

    Tween Fade(float alpha) => loadingText!.FadeTo(alpha, kTextFade);

    Tween ShowText(string term) => Tween.Call(() => loadingText!.Text = ScriptLocalization.Get(term));
}
