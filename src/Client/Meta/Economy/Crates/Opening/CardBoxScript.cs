using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>A crate that is presented or opened. It drops in and hops. If it is opened, a figure appears from inside.</summary>
public sealed class CardBoxScript : Component
{
    const float kDropHeight = 1300, kDropDelay = 0.25f, kDropTime = 0.5f, kHopHeight = 34, kHopTime = 0.7f;
    const float kTrembleTime = 0.3f, kOpeningTime = 0.3f, kMaxShadowHeight = 420;

    [Field] List<CreateUIScript> m_CardBox_Base = [];
    [Field] List<Image> m_CardBox_BaseOpen = [];
    [Field] List<Image> m_CardBoxBottom = [];
    [Field] List<Image> m_CardBoxTopOpen = [];
    [Field] Node mClosed = null!;
    [Field] Node mOpen = null!;
    [Field] Node mPorter = null!;
    [Field] Particles mSparks = null!;

    /// <summary>Shadow on the floor, which shrinks as the crate rises.</summary>
    [Field] Node? mShadow;
    [Field] Sound m_boxIntroFx = null!;
    [Field] Sound m_boxLoopingFx = null!;
    [Field] Sound m_boxOpenFx = null!;

    Vector2 mRestPosition;

    static QZ_SoundManager Sounds => QZ_SoundManager.Instance;

    public void SetupCardBox(string crateName)
    {
        foreach (var crate in m_CardBox_Base) crate.SetCrateUI(crateName);
        ShowPart(m_CardBox_BaseOpen, "baseOpen");
        ShowPart(m_CardBoxTopOpen, "topOpen");
        ShowPart(m_CardBoxBottom, "bottom");

        void ShowPart(List<Image> images, string part)
        {
            foreach (var image in images) image.Sprite = IconManager.Instance.GetCrateSprite(crateName, part);
        }
    }

    /// <summary>Drops the crate in, and ends when it has landed. The crate then keeps hopping.</summary>
    public IEnumerator Arrive()
    {
        mRestPosition = Node.Position;
        Node.Position += new Vector2(0, kDropHeight);
        yield return Wait.Seconds(kDropDelay);
        Sounds.PlayAudioClip(m_boxIntroFx);
        yield return Node.MoveTo(x: null, mRestPosition.Y, kDropTime).With(Ease.OutBounce);
        Node.JumpTo(mRestPosition, kHopHeight, jumps: 2, kHopTime).Loop(times: -1);
        Sounds.PlayAudioClip(m_boxLoopingFx, shouldUseSecondAudioSource: true, shouldLoop: true);
    }

    protected override void OnLateFrame()
    {
        float height = Node.Position.Y - mRestPosition.Y;
        mShadow?.Scale = new(Math.Clamp(1 - height / kMaxShadowHeight, 0, 1));
    }

    public void StandStill()
    {
        Sounds.StopAudioClip(isSecondAudioSource: true, shouldStopBgMusic: false);
        Tween.StopAll(Node);
        Node.Position = mRestPosition;
    }

    /// <summary>Opens the crate after a short tremble.</summary>
    public IEnumerator Burst()
    {
        StandStill();
        Node.Shake(strength: 5, kTrembleTime, swings: 14, turn: true);
        yield return Node.ScaleTo(1.14f, 0.84f, kTrembleTime);
        Sounds.PlayAudioClip(m_boxOpenFx);
        mClosed.Active = false;
        mOpen.Active = true;
        mSparks.Node.Active = true;
        Node.ScaleTo(1, 1, 2 * kOpeningTime).With(Ease.OutElastic);
        yield return mPorter.ScaleTo(1, 1, kOpeningTime).With(Ease.OutBack);
    }

    /// <summary>Moves the figure in the crate as if it tossed up a card.</summary>
    public void Toss() => mPorter.Punch(new(-0.1f, 0.2f), kOpeningTime, swings: 2);

    /// <summary>Moves the crate up and off the screen.</summary>
    public void Leave() => Node.MoveTo(x: null, mRestPosition.Y + kDropHeight, kDropTime).With(Ease.InBack);

    protected override void OnDisabled() => Sounds.StopAudioClip(isSecondAudioSource: true, shouldStopBgMusic: false);
}
