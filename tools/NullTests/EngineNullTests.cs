/*
 * Reports null tests that bypass the overloaded comparison of engine objects, as a Roslyn
 * analyzer. Initialize looks up the root type once for each compilation and registers Check for
 * the four kinds of operation concerned. Check finds the value being tested and reports it if
 * Derives says that its type comes from the root.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Vostrane.NullTests;

/// <summary>
/// Makes <c>?.</c>, <c>??</c> and <c>is null</c> on scene objects and components an error: they take a destroyed one for
/// living. Only <c>==</c> and <c>!=</c> know better.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class EngineNullTests : DiagnosticAnalyzer
{
    /// <summary>
    /// The message takes the kind of test first, then the type's name, in the order in which Check
    /// passes them.
    /// </summary>
    static readonly DiagnosticDescriptor rule = new(
        "VOS001",
        "Null test that misses destroyed objects",
        "'{0}' takes a destroyed {1} for living: compare with == null or != null",
        "Correctness",
        DiagnosticSeverity.Error,
        true
    );

    /// <summary>
    /// Roslyn rejects a report whose rule isn't listed here, so a new rule has to be added too.
    /// </summary>
    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [rule];

    public override void Initialize(AnalysisContext context)
    {
        // Check may run on several threads at once, so it must keep no state between calls.
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(static start =>
        {
            // A compilation that doesn't know the root type gets no checks at all.
            if (start.Compilation.GetTypeByMetadataName("Vostrane.Engine.EngineObject") is { } root)
                start.RegisterOperationAction(
                    operation => Check(operation, root),
                    OperationKind.ConditionalAccess,
                    OperationKind.Coalesce,
                    OperationKind.CoalesceAssignment,
                    OperationKind.IsPattern
                );
        });
    }

    static void Check(OperationAnalysisContext context, INamedTypeSymbol root)
    {
        (IOperation? asked, string test) = context.Operation switch
        {
            IConditionalAccessOperation access => (access.Operation, "?."),
            ICoalesceOperation either => (either.Value, "??"),
            ICoalesceAssignmentOperation either => (either.Target, "??="),
            IIsPatternOperation match when IsNull(match.Pattern) => (match.Value, "is null"),
            _ => (null, ""),
        };
        // For a?.Find() ?? b the left side is itself a conditional access. Going to its last link
        // brings out the call, which the exemption below has to see.
        while (asked is IConditionalAccessOperation { WhenNotNull: var last })
            asked = last;
        // Look-ups pass over destroyed ones, so what a call has just returned may be asked in any way.
        if (asked?.Type is { } type && asked is not IInvocationOperation && Derives(type, root))
            context.ReportDiagnostic(
                Diagnostic.Create(rule, context.Operation.Syntax.GetLocation(), test, type.Name)
            );
    }

    /// <summary>
    /// Peels off negations, so "is not null" counts like "is null". A type test such as "is Wheel"
    /// is no constant pattern and gives false.
    /// </summary>
    static bool IsNull(IPatternOperation pattern) =>
        pattern is INegatedPatternOperation not
            ? IsNull(not.Pattern)
            : pattern
                is IConstantPatternOperation
                {
                    // HasValue matters: a value that isn't constant also reads as null, but
                    // without having one.
                    Value.ConstantValue: { HasValue: true, Value: null }
                };

    static bool Derives(ITypeSymbol type, INamedTypeSymbol root)
    {
        // A type parameter has no base type to climb, so its constraints are asked, through
        // further parameters if need be.
        if (type is ITypeParameterSymbol parameter)
            return parameter.ConstraintTypes.Any(t => Derives(t, root));
        // The climb starts at the type itself, so the root counts as well.
        for (ITypeSymbol? at = type; at is not null; at = at.BaseType)
            if (SymbolEqualityComparer.Default.Equals(at, root))
                return true;
        return false;
    }
}
