/*
 * Switches a mark between its plain and its target look, and tints it on behalf of the dial.
 */
namespace JB_MiniTasks.CrackTheVault;

/// <summary>One of the marks around a dial.</summary>
public sealed class CV_Dash : Component
{
    [Field] Image DashImage = null!, TargetImage = null!, ColorTriangeImage = null!;

    public void SetTarget(bool isTarget, Color triangle)
    {
        DashImage.Node.Active = !isTarget;
        TargetImage.Node.Active = isTarget;
        ColorTriangeImage.Node.Active = isTarget;
        ColorTriangeImage.Color = triangle;
    }

    /// <summary>
    /// Tints the triangle too, so SetTarget has to come afterwards if the triangle needs its own
    /// colour.
    /// </summary>
    public void Paint(Color color, float time)
    {
        DashImage.TintTo(color, time);
        ColorTriangeImage.TintTo(color, time);
    }
}
