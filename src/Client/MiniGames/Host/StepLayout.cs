namespace QZ_MiniTasks;

/// <summary>Arranges the children of a node in rows around its centre, at fixed distances.</summary>
public sealed class StepLayout : Layout
{
    /// <summary>Distance from child to child, to the right and down.</summary>
    [Field] Vector2 Step { get; set; }

    /// <summary>Number of children in a row; 0 puts all children into a single row.</summary>
    [Field] int Columns { get; set; }

    public override void Arrange(Engine.Rect[] children)
    {
        if (children.Length == 0) return;
        var columns = Columns == 0 ? children.Length : Columns;
        var rows = (children.Length + columns - 1) / columns;
        for (var i = 0; i < children.Length; i++)
        {
            int column = i % columns, row = i / columns;
            // Steps from the centre, to the right and up.
            var right = column - (columns - 1) / 2f;
            var up = (rows - 1) / 2f - row;
            children[i].Position = new(right * Step.X, up * Step.Y);
        }
    }
}
