namespace QZ_MiniTasks.OddOne;

/// <summary>The cups on the table or the books on the shelf.</summary>
public sealed class OO_TableManager : Component
{
    [Field] Node Table = null!;
    [Field] Template ContentPrefab = null!;
    [Field] int MaxNumberOfContent = 16;
    [Field] List<SpineAnimationName> AnimationNames = [];

    /// <summary>The cells with something alive; none: all of them.</summary>
    [Field] List<int> mSpecialPlaces = [];

    /// <summary>What stands in the others.</summary>
    [Field] List<Sprite> RightImageList = [];

    readonly List<OO_Content> TableContents = [];

    /// <summary>How the one to find looks while it waits.</summary>
    public string SetUpTable(Action<OO_Content> tapped)
    {
        ResetContent();
        var places = mSpecialPlaces.Count > 0 ? mSpecialPlaces : [.. Enumerable.Range(0, MaxNumberOfContent)];
        var looks = QZ_MiniTasksManager.GenerateSequenceWithoutRepeation(Enumerable.Range(0, AnimationNames.Count), places.Count);
        var selectOddId = App.Random.Next(places.Count);
        for (var i = 0; i < MaxNumberOfContent; i++)
        {
            var cell = ContentPrefab.Make(Table).Get<OO_Content>()!;
            var special = places.IndexOf(i);
            if (special >= 0) cell.InitializeSpine(special == selectOddId, tapped, AnimationNames[looks[special]]);
            else cell.Initialize(tapped, RightImageList[App.Random.Next(RightImageList.Count)]);
            TableContents.Add(cell);
        }
        return AnimationNames[looks[selectOddId]].SpineIdle;
    }

    /// <summary>It is found: nothing more to tap.</summary>
    public void Rest()
    {
        foreach (var cell in TableContents) cell.Rest();
    }

    protected override void OnDisabled() => ResetContent();

    void ResetContent()
    {
        foreach (var cell in TableContents) cell.Node.Destroy();
        TableContents.Clear();
    }
}
