namespace Client;

/// <summary>Changes how the canvas is scaled on screens with certain aspect ratios, so that nothing is cut off.</summary>
public sealed class ResizeCanvasScaler : Component
{
    [Field] Canvas? canvasScaler;
    [Field] List<Vector2> screensToScale = [new(1024, 768), new(2732, 2048)];

    protected override void OnFirstFrame()
    {
        canvasScaler ??= Node.Get<Canvas>();
        ResizeCanvas();
    }

    public void ResizeCanvas()
    {
        if (canvasScaler != null && screensToScale.Exists(size => size.X / size.Y == Screen.Aspect)) canvasScaler.Mode = ScaleMode.Expand;
    }

    public static float GetScale(int width, int height, Canvas canvas)
    {
        float w = width / canvas.Reference.X, h = height / canvas.Reference.Y;
        return canvas.Mode switch
        {
            ScaleMode.Match => MathF.Pow(w, 1 - canvas.Match) * MathF.Pow(h, canvas.Match),
            ScaleMode.Expand => MathF.Min(w, h),
            ScaleMode.Shrink => MathF.Max(w, h),
            _ => throw new ArgumentOutOfRangeException(nameof(canvas)),
        };
    }
}
