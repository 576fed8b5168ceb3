using System.Globalization;

namespace Client;

/// <summary>A pane of the glass bridge. It glows while the player can jump there, and shines or breaks when somebody has landed on it.</summary>
public sealed class GBTileScript : Component
{
    const float kGlowTime = 0.6f, kFrameTime = 0.06f, kShineTime = 1;
    const int kMaxVisiblePlayers = 3;

    [Field] Image spriteRenderer = null!, spriteRendererGlow1 = null!, spriteRendererGlow2 = null!, mShine = null!, mGlassBreakTile = null!;
    [Field] List<Sprite> mShines = [], mBreaks = [];
    [Field] Node mPlayerContainer = null!;
    [Field] Label textPlayerCount = null!;

    readonly List<Tween> mGlows = [];
    Routine? mPlaying;

    public bool isBreaked { get; private set; }

    protected override void OnCreated()
    {
        ReSetGlow();
        mShine.Node.Active = false;
        mGlassBreakTile.Node.Active = false;
        mPlayerContainer.Active = false;
    }

    public void SetGlow()
    {
        ReSetGlow();
        if (isBreaked) return;
        foreach (var glow in new[] { spriteRendererGlow1, spriteRendererGlow2 }) mGlows.Add(glow.FadeTo(1, kGlowTime).Loop(times: -1, LoopKind.Back));
    }

    public void ReSetGlow()
    {
        foreach (var glow in mGlows) glow.Stop();
        mGlows.Clear();
        spriteRendererGlow1.Alpha = spriteRendererGlow2.Alpha = 0;
    }

    public void SetShine()
    {
        if (isBreaked) return;
        Stop(mPlaying);
        mPlaying = Run(PlayFrames(mShine, mShines, kShineTime));
    }

    /// <summary>Lets the pane shatter.</summary>
    public void SetBreakTile()
    {
        if (isBreaked) return;
        RemovePane();
        mPlaying = Run(PlayFrames(mGlassBreakTile, mBreaks, mBreaks.Count * kFrameTime));
    }

    /// <summary>Shows the pane as broken, without an animation.</summary>
    public void SetBreakTileAfterBG() => RemovePane();

    /// <summary>Marks the pane as broken, and hides it with its glow and shine.</summary>
    void RemovePane()
    {
        isBreaked = true;
        ReSetGlow();
        mShine.Node.Active = false;
        spriteRenderer.Node.Active = false;
        Stop(mPlaying);
    }

    /// <summary>Shows how many players are on the pane in addition to the first three.</summary>
    public void ShowCount(int players)
    {
        mPlayerContainer.Active = players > kMaxVisiblePlayers;
        if (players > kMaxVisiblePlayers) textPlayerCount.Text = "+" + (players - kMaxVisiblePlayers).ToString(CultureInfo.InvariantCulture);
    }

    static System.Collections.IEnumerator PlayFrames(Image image, List<Sprite> frames, float time)
    {
        image.Node.Active = true;
        double end = Clock.Now + time;
        for (int frame = 0; Clock.Now < end; frame++)
        {
            image.Sprite = frames[frame % frames.Count];
            yield return Wait.Seconds(kFrameTime);
        }
        image.Node.Active = false;
    }
}
