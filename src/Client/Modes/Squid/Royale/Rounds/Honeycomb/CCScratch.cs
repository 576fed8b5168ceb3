using QZ_MiniTasks;

namespace SR_MiniTasks.CookieCarve;

/// <summary>The skin of the biscuit, in which the pin leaves its cut.</summary>
public sealed class CCScratch : Component
{
    /// <summary>Canvas units to one of the biscuit's own.</summary>
    const float kUnit = 3.2f;
    const int kSize = 200;

    [Field] float ScratchRadius = 7.5f;

    readonly WipeMask mMaskTexture = new(new Vector2(kSize * kUnit));
    float ThreshholdValue;
    Action? CompletedCallback;

    /// <param name="thresholdvalue">The share of the skin that a whole cut takes away.</param>
    public void Initialize(float thresholdvalue, Action OnCompleteCallBack)
    {
        (ThreshholdValue, CompletedCallback) = (thresholdvalue, OnCompleteCallBack);
        Node.Get<Image>()!.Cover = mMaskTexture.Texture;
        ShowMask(true);
    }

    public void ShowMask(bool show) => Node.Active = show;

    /// <summary>False if all had gone there already.</summary>
    public bool Scratch(Vector2 from, Vector2 to)
    {
        if (!mMaskTexture.Scratch(from * kUnit, to * kUnit, ScratchRadius * kUnit)) return false;
        if (mMaskTexture.Share > ThreshholdValue) CompletedCallback?.Invoke();
        return true;
    }
}
