namespace Client;

/// <summary>The colours by which names tell who somebody is.</summary>
static class DeductionColors
{
    public static readonly Color Devil = Color.Parse("#FF5A6E")!.Value, Me = Color.Parse("#8BE04E")!.Value;

    /// <summary>A rim round whom I could catch now.</summary>
    public static readonly Material Target = Rims.Of(9, "#FF5A6E");
}
