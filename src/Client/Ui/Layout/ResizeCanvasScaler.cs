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
        if (canvasScaler == null) return;
        // Compares exactly on purpose: a screen with a merely similar shape keeps the canvas's own mode.
        bool isListed = screensToScale.Exists(size => size.X / size.Y == Screen.Aspect);
        if (isListed) canvasScaler.Mode = ScaleMode.Expand;
    }

    public static float GetScale(int width, int height, Canvas canvas)
    {
        float scaleX = width / canvas.Reference.X, scaleY = height / canvas.Reference.Y;
        return canvas.Mode switch
        {
            ScaleMode.Match => MathF.Pow(scaleX, 1 - canvas.Match) * MathF.Pow(scaleY, canvas.Match),
            ScaleMode.Expand => MathF.Min(scaleX, scaleY),
            ScaleMode.Shrink => MathF.Max(scaleX, scaleY),
            _ => throw new ArgumentOutOfRangeException(nameof(canvas)),
        };
    }
}
