using QZ_MiniTasks;

namespace SR_MiniTasks.CookieCarve;

/// <summary>The surface of the biscuit, which the pin removes along its way.</summary>
public sealed class CCScratch : Component
{
    /// <summary>Units of the canvas per unit of the biscuit.</summary>
    const float kCanvasUnits = 3.2f;

    /// <summary>Width and height of the biscuit, in its own units.</summary>
    const int kSize = 200;

    [Field] float ScratchRadius = 7.5f;

    readonly WipeMask mMaskTexture = new(new Vector2(kSize * kCanvasUnits));
    float ThreshholdValue;
    Action? CompletedCallback;

    /// <param name="thresholdvalue">Share of the surface, from 0 to 1, that the pin must remove before the player can finish at the end of the groove.</param>
    /// <param name="OnCompleteCallBack">Called when more than that share has been removed, and again with each further stroke.</param>
    public void Initialize(float thresholdvalue, Action OnCompleteCallBack)
    {
        ThreshholdValue = thresholdvalue;
        CompletedCallback = OnCompleteCallBack;
        Node.Get<Image>()!.Cover = mMaskTexture.Texture;
        ShowMask(true);
    }

    public void ShowMask(bool show) => Node.Active = show;

    /// <summary>Carves from one position to another. Returns false if there was nothing left to remove.</summary>
    public bool Scratch(Vector2 from, Vector2 to)
    {
        if (!mMaskTexture.Scratch(from * kCanvasUnits, to * kCanvasUnits, ScratchRadius * kCanvasUnits)) return false;
        if (mMaskTexture.Share > ThreshholdValue) CompletedCallback?.Invoke();
        return true;
    }
}
