using System.Globalization;

namespace Client;

/// <summary>One pane of the bridge: glows when I may jump there, shines when it holds, and breaks.</summary>
public sealed class GBTileScript : Component
{
    const float kGlow = 0.6f, kFrame = 0.06f, kShine = 1;
    const int kShown = 3;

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
        mShine.Node.Active = mGlassBreakTile.Node.Active = mPlayerContainer.Active = false;
    }

    public void SetGlow()
    {
        ReSetGlow();
        if (isBreaked) return;
        foreach (var glow in new[] { spriteRendererGlow1, spriteRendererGlow2 }) mGlows.Add(glow.FadeTo(1, kGlow).Loop(-1, LoopKind.Back));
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
        mPlaying = Run(Flip(mShine, mShines, kShine));
    }

    public void SetBreakTile()
    {
        if (isBreaked) return;
        SetBreakTileAfterBG();
        mPlaying = Run(Flip(mGlassBreakTile, mBreaks, mBreaks.Count * kFrame));
    }

    /// <summary>It broke before I looked.</summary>
    public void SetBreakTileAfterBG()
    {
        isBreaked = true;
        ReSetGlow();
        mShine.Node.Active = spriteRenderer.Node.Active = false;
        Stop(mPlaying);
    }

    /// <summary>Three find room; of the others only the number is told.</summary>
    public void ShowCount(int players)
    {
        mPlayerContainer.Active = players > kShown;
        if (players > kShown) textPlayerCount.Text = "+" + (players - kShown).ToString(CultureInfo.InvariantCulture);
    }

    static System.Collections.IEnumerator Flip(Image picture, List<Sprite> frames, float time)
    {
        picture.Node.Active = true;
        double end = Clock.Now + time;
        for (int frame = 0; Clock.Now < end; frame++)
        {
            picture.Sprite = frames[frame % frames.Count];
            yield return Wait.Seconds(kFrame);
        }
        picture.Node.Active = false;
    }
}
