namespace QZ_MiniTasks;

/// <summary>Lays out parts around the middle of their node, each a fixed step from the last.</summary>
public sealed class StepLayout : Layout
{
    /// <summary>From part to part, to the right and down.</summary>
    [Field] Vector2 Step { get; set; }

    /// <summary>0: all in one row.</summary>
    [Field] int Columns { get; set; }

    public override void Arrange(Engine.Rect[] children)
    {
        if (children.Length == 0) return;
        var columns = Columns == 0 ? children.Length : Columns;
        var rows = (children.Length + columns - 1) / columns;
        for (var i = 0; i < children.Length; i++)
            children[i].Position = new((i % columns - (columns - 1) / 2f) * Step.X, ((rows - 1) / 2f - i / columns) * Step.Y);
    }
}
