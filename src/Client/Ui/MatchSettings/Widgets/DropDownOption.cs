namespace Client;

/// <summary>An option in the list of a drop-down. Its toggle is on while the option is chosen.</summary>
public sealed class DropDownOption : Component
{
    [Field] Toggle mToggle = null!;
    [Field] Label mText = null!;

    Action? mSelected;

    public void ShowChosen(bool isChosen) => mToggle.SetSilently(isChosen);

    protected override void OnCreated() => mToggle.Changed += isOn =>
    {
        if (isOn) mSelected?.Invoke();
    };

    /// <summary>Replaces the rows in the holder by one for each term. The callback isn't called for the row that is selected at the start.</summary>
    public static List<DropDownOption> MakeAll(Template pattern, Node holder, ToggleGroup group, List<string> terms, int chosen, Action<int> onChosen)
    {
        foreach (var old in holder.Children) old.Destroy();
        List<DropDownOption> rows = [];
        foreach (var (index, term) in terms.Index())
        {
            var row = pattern.Make(holder).Get<DropDownOption>()!;
            row.Node.Name = term;
            row.mText.Term = term;
            row.mToggle.Group = group;
            row.ShowChosen(index == chosen);
            row.mSelected = () => onChosen(index);
            rows.Add(row);
        }
        return rows;
    }
}
