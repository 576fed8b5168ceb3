namespace QZ_MiniTasks.MissingLetter;

/// <summary>Mini-game in which the player puts three missing letters back into the row.</summary>
public sealed class MLGamePlayController : QZMiniTaskBaseDetails
{
    const int kNumberOfMissingLetters = 3;

    [Field] List<Template> mLetterPrefab = [];
    [Field] List<Node> mScrabbledLetterHolder = [];
    [Field] List<MLLetter> mNormalLetters = [];

    readonly List<MLLetter> mGeneratedScrabbledLetters = [];

    List<int> mGeneratedMissingLetters = [];

    /// <summary>Ids of all letters. Each is also the index of the letter's template.</summary>
    IEnumerable<int> mLetterList => Enumerable.Range(0, mLetterPrefab.Count);
    public int NumberOfLettersCorrectlyPlaced { get; private set; }

    protected override void OnEnabled()
    {
        NumberOfLettersCorrectlyPlaced = 0;
        GenerateMisingLetters();
        GenerateScrabbledLetters();
    }

    void GenerateMisingLetters()
    {
        mGeneratedMissingLetters = QZ_MiniTasksManager.GenerateSequenceWithoutRepeation(mLetterList, kNumberOfMissingLetters);
        foreach (var letter in mNormalLetters)
        {
            var isMissing = mGeneratedMissingLetters.Contains(letter.LetterId);
            var mode = isMissing ? MLLetterMode.eMissingMode : MLLetterMode.eNormalMode;
            letter.InitializeLetter(this, mode, isRequiredLetter: false);
        }
    }

    void GenerateScrabbledLetters()
    {
        var order = QZ_MiniTasksManager.GenerateSequenceWithoutRepeation(mLetterList, mScrabbledLetterHolder.Count);
        for (var i = 0; i < order.Count; i++)
        {
            var tile = mLetterPrefab[order[i]].Make(mScrabbledLetterHolder[i]).Get<MLLetter>()!;
            tile.InitializeLetter(this, MLLetterMode.eScrableMode, isRequiredLetter: mGeneratedMissingLetters.Contains(order[i]));
            mGeneratedScrabbledLetters.Add(tile);
        }
    }

    protected override void OnDisabled()
    {
        foreach (var tile in mGeneratedScrabbledLetters) tile.Node.Destroy();
        mGeneratedScrabbledLetters.Clear();
    }

    /// <summary>Lets the letters pulse that are still missing in the row. If both parameters are false, only stops this hint.</summary>
    /// <param name="shouldRestart">True to let them pulse until the hint is stopped.</param>
    /// <param name="isSingleHighlight">True to let them pulse once.</param>
    public void StopOrRestartHintAnim(bool shouldRestart, bool isSingleHighlight)
    {
        foreach (var tile in mGeneratedScrabbledLetters) tile.StopOrRestartHintAnim(shouldRestart, isSingleHighlight);
    }

    /// <summary>Lets the missing letters pulse until the hint is stopped.</summary>
    public void RestartHint() => StopOrRestartHintAnim(shouldRestart: true, isSingleHighlight: false);

    public void ShowHintOnce() => StopOrRestartHintAnim(shouldRestart: false, isSingleHighlight: true);

    void StopHint() => StopOrRestartHintAnim(shouldRestart: false, isSingleHighlight: false);

    /// <summary>Counts a letter that was put into its gap. The last one ends the mini-game.</summary>
    public void CheckForTaskCompletion()
    {
        NumberOfLettersCorrectlyPlaced++;
        // The hint is for players who don't know yet what to do.
        if (NumberOfLettersCorrectlyPlaced == 1) StopHint();
        if (NumberOfLettersCorrectlyPlaced == kNumberOfMissingLetters) Host.EndMiniTask(delay: 0.4f);
    }
}
