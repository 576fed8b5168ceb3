namespace Client;

/// <summary>Dresses a choice by its state.</summary>
public sealed class OptionButtonSkinner : ButtonSkinner
{
    protected override string Kind => "OptionButton";
}
