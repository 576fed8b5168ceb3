using QZ_MiniTasks;

namespace Client;

/// <summary>One life of mine, whole or crossed out.</summary>
public sealed class LiveScript : Component
{
    const float kShakes = 0.5f, kCrosses = 0.75f;

    [Field] public Image imgBg = null!;
    [Field] Image imgCross = null!;

    public void ShowCross(bool isEnable, bool isCurrLive)
    {
        imgCross.Fill = isEnable && !isCurrLive ? 1 : 0;
        if (!isCurrLive) return;
        Node.Shake(5, kShakes, turn: true);
        imgCross.FillTo(1, kCrosses).After(kShakes).OnStart(() => QZ_SoundManager.Instance.PlayAudioClip("Heart_Lost"));
    }
}
