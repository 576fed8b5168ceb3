using QZ_MiniTasks;

namespace Client;

/// <summary>A heart for one of the player's lives, whole or crossed out.</summary>
public sealed class LiveScript : Component
{
    const float kShakeTime = 0.5f, kCrossTime = 0.75f;

    [Field] public Image imgBg = null!;
    [Field] Image imgCross = null!;

    /// <param name="isCurrLive">True for the life that was just lost. An animation then shows how the heart is crossed out.</param>
    public void ShowCross(bool isEnable, bool isCurrLive)
    {
        bool isAlreadyCrossed = isEnable && !isCurrLive;
        imgCross.Fill = isAlreadyCrossed ? 1 : 0;
        if (!isCurrLive) return;
        Node.Shake(strength: 5, kShakeTime, turn: true);
        imgCross.FillTo(1, kCrossTime).After(kShakeTime).OnStart(() => QZ_SoundManager.Instance.PlayAudioClip("Heart_Lost"));
    }
}
