namespace QZ_MiniTasks.OddOne;

/// <summary>The cups or books among which the player has to find the right one.</summary>
public sealed class OO_TableManager : Component
{
    [Field] Node Table = null!;
    [Field] Template ContentPrefab = null!;
    [Field] int MaxNumberOfContent = 16;
    [Field] List<SpineAnimationName> AnimationNames = [];

    /// <summary>Indices of the cells with an animated object. One of these objects is the right one. If the list is empty, all objects are animated.</summary>
    [Field] List<int> mSpecialPlaces = [];

    /// <summary>Images for the other cells.</summary>
    [Field] List<Sprite> RightImageList = [];

    readonly List<OO_Content> TableContents = [];

    /// <summary>Fills the table. Returns the idle animation of the object that the player has to find.</summary>
    public string SetUpTable(Action<OO_Content> tapped)
    {
        ResetContent();
        var places = mSpecialPlaces.Count > 0 ? mSpecialPlaces : [.. Enumerable.Range(0, MaxNumberOfContent)];
        var order = QZ_MiniTasksManager.GenerateSequenceWithoutRepeation(Enumerable.Range(0, AnimationNames.Count), places.Count);
        var looks = order.ConvertAll(id => AnimationNames[id]);
        var oddIndex = App.Random.Next(places.Count);
        for (var i = 0; i < MaxNumberOfContent; i++)
        {
            var cell = ContentPrefab.Make(Table).Get<OO_Content>()!;
            var placeIndex = places.IndexOf(i);
            if (placeIndex >= 0) cell.InitializeSpine(isOdd: placeIndex == oddIndex, tapped, looks[placeIndex]);
            else cell.Initialize(tapped, RightImageList[App.Random.Next(RightImageList.Count)]);
            TableContents.Add(cell);
        }
        return looks[oddIndex].SpineIdle;
    }

    public void DisableTaps()
    {
        foreach (var cell in TableContents) cell.DisableTaps();
    }

    protected override void OnDisabled() => ResetContent();

    void ResetContent()
    {
        foreach (var cell in TableContents) cell.Node.Destroy();
        TableContents.Clear();
    }
}
