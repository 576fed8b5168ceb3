using Client;
using QZ_MiniTasks;

namespace VelMora;

/// <summary>The guide, who flies in on a carpet and then speaks.</summary>
public sealed class TourGuide : Component
{
    const float kGlideTime = 0.35f, kPopTime = 0.2f, kBobHeight = 6, kBobTime = 1;

    /// <summary>The node that flies in, with the carpet, the guide and the speech bubble. It stops at the position of its parent.</summary>
    [Field] Node mCarpet = null!;
    [Field] Node mBubble = null!;

    /// <summary>Lets the guide fly in from the nearer side of the window, then opens the speech bubble.</summary>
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
            mCarpet.MoveTo(x: null, kBobHeight, kBobTime).With(Ease.InOutSine).Loop(times: -1, LoopKind.Back);
        });
    }
}
