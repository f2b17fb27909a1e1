// The engine's state is one for the whole process.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
