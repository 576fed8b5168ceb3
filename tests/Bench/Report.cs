namespace Bench;

/// <summary>Prints one line for each measurement, with its budget.</summary>
static class Report
{
    internal static bool Tell(string name, string figures, bool isGood, string budget)
    {
        Console.WriteLine($"{name,-28} {figures}, {(isGood ? "budget" : "OVER its budget of")} {budget}");
        return isGood;
    }
}
