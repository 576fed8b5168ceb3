using Client;
using QZ_MiniTasks;

namespace VelMora;

/// <summary>The guide who glides in on his carpet and then begins to speak.</summary>
public sealed class TourGuide : Component
{
    const float kGlideTime = 0.35f, kPopTime = 0.2f, kBob = 6, kBobTime = 1;

    /// <summary>All that flies; its parent only says where.</summary>
    [Field] Node mCarpet = null!;
    [Field] Node mBubble = null!;

    /// <summary>From the nearer side of the window.</summary>
    public void Arrive()
    {
        Tween.StopAll(mCarpet);
        float side = Rect.Box.Center.X < Screen.Size.X / 2 ? -1 : 1;
        mCarpet.Position = new(side * Screen.Size.X, 0);
        mBubble.Scale = Vector2.Zero;
        QZ_SoundManager.Instance.PlayAudioClip("Hint_Slide");
        mCarpet.MoveTo(0, 0, kGlideTime).OnEnd(() =>
        {
            QZ_SoundManager.Instance.PlayAudioClip("Voice_Low_Babble_1");
            mBubble.ScaleTo(1, 1, kPopTime).With(Ease.OutBack);
            mCarpet.MoveTo(null, kBob, kBobTime).With(Ease.InOutSine).Loop(-1, LoopKind.Back);
        });
    }
}
