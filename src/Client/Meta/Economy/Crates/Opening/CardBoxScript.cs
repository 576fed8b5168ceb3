using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>A crate on the stage: it drops in, cannot keep still, and bursts open with its porter inside.</summary>
public sealed class CardBoxScript : Component
{
    const float kSkyHigh = 1300, kBeforeDrop = 0.25f, kDrop = 0.5f, kHop = 34, kHops = 0.7f, kStrain = 0.3f, kLid = 0.3f, kShadowless = 420;

    [Field] List<CreateUIScript> m_CardBox_Base = [];
    [Field] List<Image> m_CardBox_BaseOpen = [];
    [Field] List<Image> m_CardBoxBottom = [];
    [Field] List<Image> m_CardBoxTopOpen = [];
    [Field] Node mClosed = null!;
    [Field] Node mOpen = null!;
    [Field] Node mPorter = null!;
    [Field] Particles mSparks = null!;
    /// <summary>On the floor below; the higher the crate, the smaller.</summary>
    [Field] Node? mShadow;
    [Field] Sound m_boxIntroFx = null!;
    [Field] Sound m_boxLoopingFx = null!;
    [Field] Sound m_boxOpenFx = null!;

    Vector2 mPlace;

    static QZ_SoundManager Sounds => QZ_SoundManager.Instance;

    public void SetupCardBox(string crateName)
    {
        foreach (var crate in m_CardBox_Base) crate.SetCrateUI(crateName);
        foreach (var (images, part) in new[] { (m_CardBox_BaseOpen, "baseOpen"), (m_CardBoxTopOpen, "topOpen"), (m_CardBoxBottom, "bottom") })
            foreach (var image in images) image.Sprite = IconManager.Instance.GetCrateSprite(crateName, part);
    }

    /// <summary>Over when it has landed; from then on it hops.</summary>
    public IEnumerator Arrive()
    {
        mPlace = Node.Position;
        Node.Position += new Vector2(0, kSkyHigh);
        yield return Wait.Seconds(kBeforeDrop);
        Sounds.PlayAudioClip(m_boxIntroFx);
        yield return Node.MoveTo(null, mPlace.Y, kDrop).With(Ease.OutBounce);
        Node.JumpTo(mPlace, kHop, 2, kHops).Loop(-1);
        Sounds.PlayAudioClip(m_boxLoopingFx, shouldUseSecondAudioSource: true, shouldLoop: true);
    }

    protected override void OnLateFrame() => mShadow?.Scale = new(Math.Clamp(1 - (Node.Position.Y - mPlace.Y) / kShadowless, 0, 1));

    public void StandStill()
    {
        Sounds.StopAudioClip(isSecondAudioSource: true, shouldStopBgMusic: false);
        Tween.StopAll(Node);
        Node.Position = mPlace;
    }

    /// <summary>It ducks and trembles before the lid gives way.</summary>
    public IEnumerator Burst()
    {
        StandStill();
        Node.Shake(5, kStrain, 14, turn: true);
        yield return Node.ScaleTo(1.14f, 0.84f, kStrain);
        Sounds.PlayAudioClip(m_boxOpenFx);
        mClosed.Active = false;
        mOpen.Active = true;
        mSparks.Node.Active = true;
        Node.ScaleTo(1, 1, 2 * kLid).With(Ease.OutElastic);
        yield return mPorter.ScaleTo(1, 1, kLid).With(Ease.OutBack);
    }

    public void Toss() => mPorter.Punch(new(-0.1f, 0.2f), kLid, 2);

    /// <summary>It goes as it came.</summary>
    public void Leave() => Node.MoveTo(null, mPlace.Y + kSkyHigh, kDrop).With(Ease.InBack);

    protected override void OnDisabled() => Sounds.StopAudioClip(isSecondAudioSource: true, shouldStopBgMusic: false);
}
