namespace Rules;

/// <summary>Rules that must meet conditions which their types can't express.</summary>
public interface ICheckedRules
{
    /// <summary>Describes each condition that isn't met.</summary>
    IEnumerable<string> FindProblems();
}
